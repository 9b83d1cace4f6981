#include "codec/metadata/Revision.h"

#include <QRegularExpression>
#include <QStringList>

#include <array>

namespace codec {
namespace {

struct SSchema
{
    const char* usualPrefix;
    const char* address;
    /// Patterns of property names: those that hold, point to or describe the source's pixels or what is attached to
    /// them, and those that hold only at its size.
    const char* ofTheSource;
    const char* densities = nullptr;
};

constexpr SSchema kTiff{"tiff", "http://ns.adobe.com/tiff/1.0/",
                        "ImageWidth|ImageLength|ImageHeight|BitsPerSample|Compression|PhotometricInterpretation|"
                        "SamplesPerPixel|WhitePoint|PrimaryChromaticities|TransferFunction"};

constexpr std::array kSchemas{
    kTiff,
    SSchema{"exif", "http://ns.adobe.com/exif/1.0/", "Pixel[XY]Dimension|ColorSpace|Gamma|SubjectArea|SubjectLocation",
            "FocalPlane[XY]?Resolution(?:Unit)?"},
    SSchema{"exifEX", "http://cipa.jp/exif/1.0/", "InteroperabilityIndex|Gamma"},
    SSchema{"photoshop", "http://ns.adobe.com/photoshop/1.0/", "ICCProfile|ColorMode"},
    SSchema{"xmp", "http://ns.adobe.com/xap/1.0/", "Thumbnails|PageInfo"},
    SSchema{"xmpNote", "http://ns.adobe.com/xmp/note/", "HasExtendedXMP"},
    SSchema{"GImage", "http://ns.google.com/photos/1.0/image/", R"(\w+)"},
    SSchema{"GDepth", "http://ns.google.com/photos/1.0/depthmap/", R"(\w+)"},
    SSchema{"Container", "http://ns.google.com/photos/1.0/container/", "Directory"},
    SSchema{"GCamera", "http://ns.google.com/photos/1.0/camera/", R"((?:MotionPhoto|MicroVideo)\w*)"},
    SSchema{"hdrgm", "http://ns.adobe.com/hdr-gain-map/1.0/", R"(\w+)"},
};

/// A pattern for these names under every prefix that the packet gives their schema.
QString qualified(const QString& packet, const SSchema& schema, const char* names)
{
    const QRegularExpression declaration(
        QString(R"(xmlns:([\w.-]++)\s*=\s*["']%1["'])").arg(QRegularExpression::escape(schema.address)));
    QStringList prefixes{schema.usualPrefix};
    for (const QRegularExpressionMatch& match : declaration.globalMatch(packet))
        prefixes << QRegularExpression::escape(match.captured(1));
    prefixes.removeDuplicates();
    return QString("(?:%1):(?:%2)").arg(prefixes.join('|'), names);
}

/// A property is an attribute or an element. An element that is never closed takes the rest of the packet along.
void removeProperties(QString& packet, const SSchema& schema, const char* names)
{
    const QString name = qualified(packet, schema, names);
    packet.remove(QRegularExpression(QString(R"(\s%1\s*=\s*(?:"[^"]*+"|'[^']*+'))").arg(name)));
    // Quotes may hold the sign that ends a tag.
    const QString tag = QString(R"(<(%1)(?=[\s/>])(?:[^>"']++|"[^"]*+"|'[^']*+'|["'])*+)").arg(name);
    packet.remove(QRegularExpression(tag + R"((?:\z|(?<=/)>|>(?:[^<]++|<(?!/\1\s*>))*+(?:</\1\s*>|\z)))"));
}

} // namespace

QByteArray revisedXmp(const QByteArray& packet, const SWrittenPicture& picture)
{
    // Not parsed as XML, so that the rest of a packet stays as it is, well-formed or not. Latin-1 keeps every byte.
    QString text = QString::fromLatin1(packet);
    for (const SSchema& schema : kSchemas) {
        removeProperties(text, schema, schema.ofTheSource);
        if (schema.densities && !picture.hasSourceSize)
            removeProperties(text, schema, schema.densities);
    }
    const QString orientation = qualified(text, kTiff, "Orientation");
    text.replace(QRegularExpression(QString(R"(%1\s*(?:=\s*["']|>)\s*\K[2-8])").arg(orientation)), "1");
    return text.toLatin1();
}

} // namespace codec
