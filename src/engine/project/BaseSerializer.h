#pragma once

#include "engine/IPEElement.h"

#include <QString>

namespace ZOR {

constexpr unsigned int SERIALIZER_CAN_EXPORT = 1;
constexpr unsigned int SERIALIZER_CAN_IMPORT = 2;

enum ESerializerResult : int {
    kSerializerDone = 1,
    kSerializerCancelled = 0,
    /// The file cannot be written or opened, is not well formed, or has the wrong suffix.
    kSerializerFileError = -2,
    kSerializerNotAProject = -3,
    kSerializerBadVersion = -5,
};

/// A reader or writer of scenes. Plug-ins may register their own with the scene manager.
class CBaseSerializer : public CIPEElement
{
public:
    CBaseSerializer(CBase* engine, QString name, unsigned int flags)
        : CIPEElement(engine), m_sName(std::move(name)), m_uFlags(flags)
    {}

    const QString& getName() const { return m_sName; }
    bool can(unsigned int flags) const { return (m_uFlags & flags) == flags; }
    /// The registration number.
    int getID() const { return m_iID; }
    void setID(int id) { m_iID = id; }

    /// Whether the current scene must end before an import.
    virtual bool requiresTerminateScene() { return false; }
    /// These two return an ESerializerResult.
    virtual int exportData(bool /*saveAs*/) { return kSerializerCancelled; }
    virtual int importData(const QString& /*path*/, bool /*flag*/) { return kSerializerCancelled; }

private:
    QString m_sName;
    unsigned int m_uFlags;
    int m_iID = 0;
};

} // namespace ZOR
