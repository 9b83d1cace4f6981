/*
 * Runs the code that reads camera and EXR files, and the editor's side that receives its answers,
 * all within the fuzzing process. For the two file targets the input becomes a file, and the
 * reader is asked questions about its open descriptor. For the third the input is itself the
 * answer, sent through a socket to a CRawFile that has made a request. Running out of memory while
 * reading and losing the reader are accepted outcomes; other exceptions are not caught here.
 */
#include "Target.h"
#include "codec/Inquiry.h"
#include "codec/RawFile.h"
#include "platform/Assert.h"
#include "reader/CameraFile.h"
#include "reader/Confinement.h"
#include "reader/ExrFile.h"
#include "reader/FileBuffer.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <QDir>
#include <opencv2/core.hpp>

#include <new>

#include <fcntl.h>

namespace {

using reader::EQuestion;
using reader::SAnswer;

/// What `picturereader` does in a process of its own.
void readCameraFile(const QByteArray& input)
{
    // For an icon, a preview, an import and the Develop page. Each takes long enough to be asked of some inputs only.
    static const std::vector<reader::SQuestion> kOccasions[]{
        {{EQuestion::Kind}, {EQuestion::Preview}, {EQuestion::Size}, {EQuestion::HalfPicture}},
        {{EQuestion::Kind}, {EQuestion::Preview}, {EQuestion::Size}, {EQuestion::Picture}},
        {{EQuestion::Kind}, {EQuestion::LinearPicture}},
        {{EQuestion::Sensor, reader::EDemosaic::ModifiedAhd}},
        {{EQuestion::Sensor, reader::EDemosaic::Vng}},
    };
    // The buffer uses this descriptor and the reader uses the buffer, so they are declared in this
    // order and destroyed in the reverse one.
    const reader::CDescriptor opened(::open(QFile::encodeName(fuzz::write("camera-file", input)), O_RDONLY));
    reader::CFileBuffer bytes(opened.number(), input.size());
    reader::CCameraFile file(bytes, input.size());
    try {
        // The size picks the occasion, so the same input always repeats the same questions: 12
        // bytes give 12 % 5 = 2, the linear picture. Questions of one occasion go to the same
        // reader, one after another.
        for (const reader::SQuestion& question : kOccasions[size_t(input.size()) % std::size(kOccasions)]) {
            file.answer(question, [](const SAnswer& answer, const void* bytes) {
                // As it is sent, all of it is read.
                const QByteArray sent(static_cast<const char*>(bytes), qsizetype(answer.bytes));
                // The copy above touches every byte that the answer claims, so a count larger than
                // the memory behind it shows up as a bad read.
                SOLVANE_ASSERT(uint64_t(sent.size()) == answer.bytes);
            });
        }
    } catch (const std::bad_alloc&) {
    }
}

QByteArrayList cameraFileSeeds()
{
    const cv::Mat picture = test::gradient(32, 24);
    QByteArrayList seeds{test::dngOf(picture, 6, test::gradient(12, 8)),
                         test::dngOf(picture, 1, test::gradient(12, 8), test::EPreview::Plain)};
    // Made-up files of noise, each named for the decoder of LibRaw that reads it.
    const QDir folder(SOLVANE_SOURCE "/tests/fuzz/camera-files");
    // A folder that is missing or empty adds no seeds, and the two made above remain.
    for (const QString& name : folder.entryList(QDir::Files))
        seeds << test::contentsOf(folder.filePath(name));
    return seeds;
}

void readExrFile(const QByteArray& input)
{
    // The editor asks no further when a small file claims more.
    constexpr int64_t kMostPixels = 4'000'000;
    const reader::CDescriptor opened(::open(QFile::encodeName(fuzz::write("exr-file", input)), O_RDONLY));
    reader::CFileBuffer bytes(opened.number(), input.size());
    reader::CExrFile file(bytes, input.size(), reader::limitsForExr(input.size()).memory);
    // Set anew by each answer and read by the loop below: it ends on any outcome but Answered, on
    // a height of 0, or when the file claims too many pixels.
    bool bGoesOn = true;
    const auto tell = [&](const SAnswer& answer, const void* rows) {
        const QByteArray sent(static_cast<const char*>(rows), qsizetype(answer.bytes));
        bGoesOn = answer.outcome == reader::EOutcome::Answered && answer.height > 0 && file.pixels() <= kMostPixels;
    };
    try {
        // The size is asked once, as the loop's first step. If that answer already clears the
        // flag, no rows are asked for.
        for (file.answer({EQuestion::ExrSize}, tell); bGoesOn;)
            file.answer({EQuestion::ExrRows}, tell);
    } catch (const std::bad_alloc&) {
    }
}

/// 2 x 1 pixels.
QByteArray exrFile()
{
    // Name and type each keep their closing zero, and the length follows in four bytes, lowest
    // first. Only the first is filled, so a value must stay below 256 bytes. The channel list has
    // 3 x 18 + 1 = 55.
    const auto attribute = [](const char* name, const char* type, const QByteArray& hex) {
        const QByteArray value = QByteArray::fromHex(hex);
        return QByteArray(name, qsizetype(qstrlen(name)) + 1) + QByteArray(type, qsizetype(qstrlen(type)) + 1) +
               char(value.size()) + QByteArray(3, 0) + value;
    };
    const QByteArray window = "00000000 00000000 01000000 00000000";
    const QByteArray header =
        QByteArray::fromHex("762F3101 02000000") +
        attribute("channels", "chlist",
                  "4200 01000000 00000000 01000000 01000000 4700 01000000 00000000 01000000 01000000"
                  "5200 01000000 00000000 01000000 01000000 00") +
        attribute("compression", "compression", "00") + attribute("dataWindow", "box2i", window) +
        attribute("displayWindow", "box2i", window) + attribute("lineOrder", "lineOrder", "00") +
        attribute("pixelAspectRatio", "float", "0000803F") +
        attribute("screenWindowCenter", "v2f", "0000000000000000") +
        attribute("screenWindowWidth", "float", "0000803F") + '\0';
    // Where the only line of pixels begins: behind the header and a table with one offset of 8
    // bytes.
    const quint16 firstLine = quint16(header.size() + 8);
    // The offset is written lowest byte first and filled up with six zeros. The line itself states
    // its number, 0, and its length, 12 bytes: 3 channels x 2 pixels x 2 bytes.
    return header + char(firstLine) + char(firstLine >> 8) + QByteArray(6, 0) +
           QByteArray::fromHex("00000000 0C000000 003C0038 0034003C 00380034");
}

/// What comes from a reader that a file has taken over.
void receiveCameraAnswer(const QByteArray& input)
{
    constexpr uint64_t kFileLength = 1000;
    // Without captures, the lambdas turn into plain function pointers. Each stands for one way in
    // which the editor uses a camera file.
    static constexpr void (*kRequests[])(codec::CRawFile&){
        [](codec::CRawFile& file) { file.isCameraFile(); },
        [](codec::CRawFile& file) { file.developedSize(); },
        [](codec::CRawFile& file) { file.embeddedPreview(); },
        [](codec::CRawFile& file) { file.developPreview(true); },
        [](codec::CRawFile& file) { file.demosaic(reader::EDemosaic::Ahd, [] {}); },
    };
    // A request uses up what it reads, so each gets a new connection with the whole input.
    for (const auto& request : kRequests) {
        auto [ours, theirs] = reader::connectedPair(SOCK_STREAM);
        // All is sent before the request reads any of it, on the same thread, so the input has to
        // fit into the socket's buffer. Closing the sending side afterwards makes a short answer
        // end instead of leaving the request waiting for more.
        SOLVANE_ASSERT(reader::send(theirs, input.data(), size_t(input.size())));
        ::shutdown(theirs.number(), SHUT_WR);
        codec::CRawFile file(std::make_unique<codec::CInquiry>(std::move(ours), kFileLength));
        // A lost reader is the proper response to an answer that makes no sense.
        try {
            request(file);
        } catch (const codec::SReaderLost&) {
        }
    }
}

QByteArray cameraAnswer(SAnswer answer, const QByteArray& bytes)
{
    // The count is taken from the bytes, so every seed starts out consistent and it is left to the
    // fuzzer to make the two disagree.
    answer.bytes = uint64_t(bytes.size());
    // The header is the structure's own memory, so the seeds fit only a build with the same
    // layout.
    return QByteArray(reinterpret_cast<const char*>(&answer), sizeof answer) + bytes;
}

QByteArrayList cameraAnswerSeeds()
{
    // The raw pictures match their headers: 6 x 4 x 3 is 72 bytes at 8 bits, and four channels of
    // 16 bits take 8 bytes a pixel, so 192. The JPEG states 60 stored bytes fewer than are sent.
    // The last seed holds two answers in a row, the first of them without bytes.
    const QByteArray jpeg = test::cameraJpeg(test::gradient(6, 4));
    return {
        cameraAnswer({.width = 6, .height = 4, .channels = 3, .bits = 8}, QByteArray(6 * 4 * 3, 'a')),
        cameraAnswer({.isJpeg = 1, .storedBytes = uint64_t(jpeg.size()) - 60}, jpeg),
        cameraAnswer({.outcome = reader::EOutcome::Decoded}, {}) +
            cameraAnswer({.width = 6, .height = 4, .channels = 4, .bits = 16, .colors = 3}, QByteArray(6 * 4 * 8, 'a')),
    };
}

// The names are what the command line chooses a target by. As constants of the namespace, these
// are set up before the fuzzer asks for the list.
const fuzz::CRegistration kCameraFiles("camera-file", {readCameraFile, cameraFileSeeds});
const fuzz::CRegistration kExrFiles("exr-file", {readExrFile, [] { return QByteArrayList{exrFile()}; }});
const fuzz::CRegistration kCameraAnswers("camera-answer", {receiveCameraAnswer, cameraAnswerSeeds});

} // namespace
