#include "platform/PropertyList.h"

#include <QIODevice>
#include <QRect>
#include <QRegularExpression>
#include <QXmlStreamReader>
#include <QXmlStreamWriter>

namespace platform {
namespace {

// A property list has no rectangles. They are strings that start with "@", so a real "@" there is doubled.
QString escaped(const QString& text)
{
    return text.startsWith('@') ? '@' + text : text;
}

QString textOf(const QRect& rect)
{
    return QString("@Rect(%1 %2 %3 %4)").arg(rect.x()).arg(rect.y()).arg(rect.width()).arg(rect.height());
}

QVariant valueOfText(const QString& text)
{
    if (text.startsWith("@@"))
        return text.mid(1);
    if (!text.startsWith('@'))
        return text;
    const auto match = QRegularExpression(R"(^@Rect\((-?\d{1,9}) (-?\d{1,9}) (-?\d{1,9}) (-?\d{1,9})\)$)").match(text);
    if (!match.hasMatch())
        return text;
    const auto number = [&](int index) { return match.captured(index).toInt(); };
    return QRect(number(1), number(2), number(3), number(4));
}

QStringList readStrings(QXmlStreamReader& xml)
{
    QStringList strings;
    while (xml.readNextStartElement())
        strings << valueOfText(xml.readElementText(QXmlStreamReader::SkipChildElements)).toString();
    return strings;
}

/// Invalid for the kinds of value that settings never hold.
QVariant readValue(QXmlStreamReader& xml)
{
    const QString kind = xml.name().toString();
    if (kind == "array")
        return readStrings(xml);

    const QString text = xml.readElementText(QXmlStreamReader::SkipChildElements);
    if (kind == "true" || kind == "false")
        return kind == "true";
    if (kind == "integer")
        return text.toLongLong();
    if (kind == "real")
        return text.toDouble();
    if (kind == "data")
        return QByteArray::fromBase64(text.toLatin1());
    return kind == "string" ? valueOfText(text) : QVariant();
}

void writeValue(QXmlStreamWriter& xml, const QVariant& value)
{
    switch (value.typeId()) {
    case QMetaType::Bool:
        xml.writeEmptyElement(value.toBool() ? "true" : "false");
        break;
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
        xml.writeTextElement("integer", value.toString());
        break;
    case QMetaType::Double:
        xml.writeTextElement("real", value.toString());
        break;
    case QMetaType::QByteArray:
        xml.writeTextElement("data", QString::fromLatin1(value.toByteArray().toBase64()));
        break;
    case QMetaType::QRect:
        xml.writeTextElement("string", textOf(value.toRect()));
        break;
    case QMetaType::QStringList:
        xml.writeStartElement("array");
        for (const QString& text : value.toStringList())
            xml.writeTextElement("string", escaped(text));
        xml.writeEndElement();
        break;
    default:
        xml.writeTextElement("string", escaped(value.toString()));
    }
}

bool enter(QXmlStreamReader& xml, QStringView element)
{
    return xml.readNextStartElement() && xml.name() == element;
}

} // namespace

bool readPropertyList(QIODevice& device, QVariantMap& values)
{
    QXmlStreamReader xml(&device);
    if (!enter(xml, u"plist") || !enter(xml, u"dict"))
        return false;

    QVariantMap found;
    while (enter(xml, u"key")) {
        const QString key = xml.readElementText().replace('.', '/');
        if (!xml.readNextStartElement())
            return false;
        if (const QVariant value = readValue(xml); value.isValid() && !key.isEmpty())
            found.insert(key, value);
    }
    if (xml.hasError() || !xml.isEndElement())
        return false;
    values = found;
    return true;
}

bool writePropertyList(QIODevice& device, const QVariantMap& values)
{
    // Through a buffer, so that a file name with a character that XML forbids loses that character and no more.
    QByteArray bytes;
    QXmlStreamWriter xml(&bytes);
    xml.setAutoFormatting(true);
    xml.writeStartDocument();
    xml.writeStartElement("plist");
    xml.writeAttribute("version", "1.0");
    xml.writeStartElement("dict");
    for (auto entry = values.begin(); entry != values.end(); ++entry) {
        xml.writeTextElement("key", QString(entry.key()).replace('/', '.'));
        writeValue(xml, entry.value());
    }
    xml.writeEndDocument();
    return device.write(bytes) == bytes.size();
}

} // namespace platform
