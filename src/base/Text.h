// An immutable text that may be absent; an absent text reads as an empty one. Copies share one object, which
// is written only once into a message or save. All empty texts share one object.
#pragma once

#include <memory>
#include <ostream>
#include <string>
#include <string_view>

class Text {
 public:
  Text() = default;
  Text(std::nullptr_t) {}
  Text(const char* value) : Text(std::string(value)) {}
  Text(std::string_view value) : Text(std::string(value)) {}
  Text(std::string value)
      : value_(value.empty() ? none() : std::make_shared<const std::string>(std::move(value))) {}

  bool absent() const { return !value_; }
  bool empty() const { return !value_ || value_->empty(); }
  const std::string& str() const { return value_ ? *value_ : *none(); }
  operator const std::string&() const { return str(); }
  operator std::string_view() const { return str(); }
  const void* identity() const { return value_.get(); }
  bool shared() const { return value_.use_count() > 1; }  // whether another text may use the same object

  friend bool operator==(const Text& a, const Text& b) {
    return a.absent() == b.absent() && a.str() == b.str();
  }
  friend bool operator==(const Text& a, const char* b) { return a.str() == b; }
  friend bool operator==(const Text& a, const std::string& b) { return a.str() == b; }
  friend bool operator==(const Text& a, std::string_view b) { return a.str() == b; }
  friend std::ostream& operator<<(std::ostream& out, const Text& text) { return out << text.str(); }

 private:
  static const std::shared_ptr<const std::string>& none() {
    static const auto empty = std::make_shared<const std::string>();
    return empty;
  }

  std::shared_ptr<const std::string> value_;
};

// A text that gives access to something: account keys, resume tokens, purchase tickets. Dumps of records mask
// it.
class Secret : public Text {
 public:
  using Text::Text;
  Secret(Text text) : Text(std::move(text)) {}
};
