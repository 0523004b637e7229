#pragma once
#include <string>

#include "config/XmlForm.h"

// What a versioned document says of itself on its root element.
struct XmlVersion {
  std::string version;
  bool isMultiple = true;  // unless it says otherwise
};

// XML documents: in the configuration archive, and as files of the private folder, plain or encrypted. Names are given
// without ".xml". What is missing, unreadable or of another type throws, unless told otherwise.
namespace XmlUtils {
inline const std::string DownloadPath = "Download/";  // in the private folder: pictures from the web

// --- Documents as text. Parse throws when they are not of the type.
namespace detail {
pugi::xml_node Root(pugi::xml_document& document, const std::string& text, const std::string& name);
std::string Print(const pugi::xml_document& document);
std::string ReadFile(const std::string& name);
void WriteFile(const std::string& name, const std::string& bytes);
std::string FromArchive(const std::string& name);  // throws when it is missing
std::string Shipped(const std::string& name);
void Report(const std::string& name, const std::exception& fault);
}  // namespace detail

template <class T>
std::string ToXml(T value, const XmlVersion* version = nullptr) {
  pugi::xml_document document;
  auto root = document.append_child(XmlForm::NameOf<T>().c_str());
  if (version) {
    root.append_attribute("xmlns:v") = version->version.c_str();
    root.append_attribute("xmlns:multiple") = version->isMultiple ? "True" : "False";
  }
  XmlForm::Write(root, value);
  return detail::Print(document);
}
template <class T>
T FromXml(const std::string& text) {
  pugi::xml_document document;
  T value{};
  XmlForm::Read(detail::Root(document, text, XmlForm::NameOf<T>()), value);
  return value;
}
XmlVersion VersionOf(const std::string& text);

// --- The archive
template <class T>
T Load(const std::string& fileName) {  // empty when it is missing or unreadable
  try {
    return FromXml<T>(detail::FromArchive(fileName));
  } catch (const std::exception& fault) {
    detail::Report(fileName, fault);
    return {};
  }
}

// --- Files of the private folder
template <class T>
void Save(const std::string& fileName, const T& value) {
  detail::WriteFile(fileName, ToXml(value));
}
template <class T>
void SaveByPath(const std::string& fileName, const T& value, const XmlVersion& version) {
  detail::WriteFile(fileName, ToXml(value, &version));
}
template <class T>
T Load(const std::string& fileName, XmlVersion& version) {
  std::string text = detail::ReadFile(fileName);
  version = VersionOf(text);
  return FromXml<T>(text);
}
// The same from the files that the program ships with.
template <class T>
T LoadByStreamingAssets(const std::string& fileName, XmlVersion& version) {
  std::string text = detail::Shipped(fileName);
  version = VersionOf(text);
  return FromXml<T>(text);
}

// --- Encrypted files
void SaveEncrypted(const std::string& fileName, const std::string& text);
std::string LoadEncrypted(const std::string& fileName);
template <class T>
void AESSave(const std::string& fileName, const T& value) {
  SaveEncrypted(fileName, ToXml(value));
}
template <class T>
T AESLoad(const std::string& fileName) {
  return FromXml<T>(LoadEncrypted(fileName));
}
}  // namespace XmlUtils
