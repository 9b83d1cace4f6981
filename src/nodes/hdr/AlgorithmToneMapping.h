#pragma once

#include "engine/image/TomParam.h"
#include "engine/node/PipelineNode.h"

namespace ZOR {

/// The values of "tom_type".
enum ETomType : int {
    ETOM_NONE = 0, ///< A single 16-bit picture, given the tonality of the camera's preview.
    ETOM_LTB = 1,  ///< Balancer
    ETOM_LTE = 2,  ///< Enhancer
    ETOM_FTC = 3,  ///< Compressor
    ETOM_GTM = 4,  ///< Has its settings but no operator; a run fails.
};

/// Makes the 8-bit picture of a merge result or of a developed RAW file.
class CAlgorithmToneMapping : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;
    static const SNodeDescription& description();

    QString getSourceFileName() const { return m_sSourceFileName; }

    /// The offset of the Enhancer's and the Compressor's log curve.
    static float getLumoffset(const SRadiance& radiance);
    /// A copy fitted into the preview's box, which enlarges a small picture.
    static SRadiance resizeMergeImage(const SRadiance& radiance);

    /// The RAW file whose embedded preview guides `ETOM_NONE`.
    QString m_sSourceFileName;
    /// Maps a preview-sized copy of the merge result.
    bool m_bPreview = false;

    TProperty<QString>* m_psMergeResultEntityName = nullptr;
    TProperty<int>* m_piTOMType = nullptr;

private:
    EChain step() override;
    pixel::UniqueImage toneMap(const SRadiance& radiance, int type) const;
    void ProgressPercent(int percent) const;

    TProperty<int>* m_pfLTBStrength = nullptr;
    TProperty<int>* m_pfLTEStrength = nullptr;
    TProperty<int>* m_pfFTCStrength = nullptr;
    TProperty<int>* m_pfGTMStrength = nullptr;
    TProperty<int>* m_pfLTBLocalLighting = nullptr;
    TProperty<int>* m_pfLTEFillLight = nullptr;
    TProperty<int>* m_pfGTMCompress = nullptr;
    TProperty<int>* m_pfGTMDetails = nullptr;
    TProperty<int>* m_pfGTMSmooth = nullptr;
    TProperty<int>* m_pfGTMBright = nullptr;
    TProperty<int>* m_pfGTMContrast = nullptr;
    TProperty<int>* m_pfGTMSaturate = nullptr;
    TProperty<int>* m_pfGTMThickness = nullptr;
};

using CAlgorithmToneMappingFactory = TNodeFactory<CAlgorithmToneMapping>;

} // namespace ZOR
