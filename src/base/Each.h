// EACH(MACRO, (a, b), (c, d)) expands to MACRO(a, b) MACRO(c, d), for up to 600 entries.
#pragma once

// In each scan of the line, the preprocessor handles 32 entries and leaves the rest to the next scan. So it
// goes over a long list only a few times.
#define EACH(macro, ...) \
  __VA_OPT__(EACH_SCANS(EACH_SCANS(EACH_SCANS(EACH_SCANS(EACH_32(macro, __VA_ARGS__))))))
#define EACH_SCANS(...) EACH_SCAN(EACH_SCAN(EACH_SCAN(EACH_SCAN(__VA_ARGS__))))
#define EACH_SCAN(...) __VA_ARGS__
#define EACH_AGAIN() EACH_32
#define EACH_PARENS ()

#define EACH_32(macro, entry, ...) macro entry __VA_OPT__(EACH_31(macro, __VA_ARGS__))
#define EACH_31(macro, entry, ...) macro entry __VA_OPT__(EACH_30(macro, __VA_ARGS__))
#define EACH_30(macro, entry, ...) macro entry __VA_OPT__(EACH_29(macro, __VA_ARGS__))
#define EACH_29(macro, entry, ...) macro entry __VA_OPT__(EACH_28(macro, __VA_ARGS__))
#define EACH_28(macro, entry, ...) macro entry __VA_OPT__(EACH_27(macro, __VA_ARGS__))
#define EACH_27(macro, entry, ...) macro entry __VA_OPT__(EACH_26(macro, __VA_ARGS__))
#define EACH_26(macro, entry, ...) macro entry __VA_OPT__(EACH_25(macro, __VA_ARGS__))
#define EACH_25(macro, entry, ...) macro entry __VA_OPT__(EACH_24(macro, __VA_ARGS__))
#define EACH_24(macro, entry, ...) macro entry __VA_OPT__(EACH_23(macro, __VA_ARGS__))
#define EACH_23(macro, entry, ...) macro entry __VA_OPT__(EACH_22(macro, __VA_ARGS__))
#define EACH_22(macro, entry, ...) macro entry __VA_OPT__(EACH_21(macro, __VA_ARGS__))
#define EACH_21(macro, entry, ...) macro entry __VA_OPT__(EACH_20(macro, __VA_ARGS__))
#define EACH_20(macro, entry, ...) macro entry __VA_OPT__(EACH_19(macro, __VA_ARGS__))
#define EACH_19(macro, entry, ...) macro entry __VA_OPT__(EACH_18(macro, __VA_ARGS__))
#define EACH_18(macro, entry, ...) macro entry __VA_OPT__(EACH_17(macro, __VA_ARGS__))
#define EACH_17(macro, entry, ...) macro entry __VA_OPT__(EACH_16(macro, __VA_ARGS__))
#define EACH_16(macro, entry, ...) macro entry __VA_OPT__(EACH_15(macro, __VA_ARGS__))
#define EACH_15(macro, entry, ...) macro entry __VA_OPT__(EACH_14(macro, __VA_ARGS__))
#define EACH_14(macro, entry, ...) macro entry __VA_OPT__(EACH_13(macro, __VA_ARGS__))
#define EACH_13(macro, entry, ...) macro entry __VA_OPT__(EACH_12(macro, __VA_ARGS__))
#define EACH_12(macro, entry, ...) macro entry __VA_OPT__(EACH_11(macro, __VA_ARGS__))
#define EACH_11(macro, entry, ...) macro entry __VA_OPT__(EACH_10(macro, __VA_ARGS__))
#define EACH_10(macro, entry, ...) macro entry __VA_OPT__(EACH_9(macro, __VA_ARGS__))
#define EACH_9(macro, entry, ...) macro entry __VA_OPT__(EACH_8(macro, __VA_ARGS__))
#define EACH_8(macro, entry, ...) macro entry __VA_OPT__(EACH_7(macro, __VA_ARGS__))
#define EACH_7(macro, entry, ...) macro entry __VA_OPT__(EACH_6(macro, __VA_ARGS__))
#define EACH_6(macro, entry, ...) macro entry __VA_OPT__(EACH_5(macro, __VA_ARGS__))
#define EACH_5(macro, entry, ...) macro entry __VA_OPT__(EACH_4(macro, __VA_ARGS__))
#define EACH_4(macro, entry, ...) macro entry __VA_OPT__(EACH_3(macro, __VA_ARGS__))
#define EACH_3(macro, entry, ...) macro entry __VA_OPT__(EACH_2(macro, __VA_ARGS__))
#define EACH_2(macro, entry, ...) macro entry __VA_OPT__(EACH_1(macro, __VA_ARGS__))
#define EACH_1(macro, entry, ...) macro entry __VA_OPT__(EACH_AGAIN EACH_PARENS(macro, __VA_ARGS__))
