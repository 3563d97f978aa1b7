#include "tables/CommonData.h"

#include "base/Parallel.h"
#include "tables/TableReader.h"

namespace {

template <class... Domains>
void readAll(TableDomains<Domains...>& domains, const TableDocuments& documents, const UnreadColumn& unread) {
  const std::function<void(TableReader&)> tasks[] = {
      [&](TableReader& read) { static_cast<Domains&>(domains).read(read); }...};
  inParallel(sizeof...(Domains), [&](std::size_t task) {
    TableReader read(documents, unread);
    tasks[task](read);
  });
}

}  // namespace

CommonData::CommonData(const TableDocuments& documents, const UnreadColumn& unread) {
  readAll(*this, documents, unread);
}
