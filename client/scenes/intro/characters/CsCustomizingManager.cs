/*
 * Keeps one shared copy of the appearance that is being edited and passes each change on to one
 * model. InitCustom or SetMyHeroCustom chooses the model; the Change methods then store a value in
 * m_csTempCustom and send it to the model through Apply. Without a model's CsEquipment, values are
 * still stored and just the visible part is left out. Init must run before editing, because the
 * appearances start out null and colours are refused while the palettes are empty. SaveObject
 * finally copies the values into a hero's record.
 */
namespace Mrvn;

/// <summary>Holds the appearance being edited and applies each change to the model that was dressed last.</summary>
[Properties]
public partial class CsCustomizingManager
{
    public static CsCustomizingManager Instance => CsSingleton<CsCustomizingManager>.GetInstance();

    [As("Equipment")] CsEquipment? m_csEquipment;
    /// <summary>
    /// Target for resetting; edits go to m_csTempCustom alone.
    /// </summary>
    [As(null)] CsCustomBodyObject m_csDefaultCustom;
    [As(null)] CsCustomBodyObject m_csTempCustom;
    [As(null)] Node? m_trHero;
    /// <summary>
    /// An index stored in an appearance is a position in one of these two lists: the skin uses the
    /// first, while eyes, eyebrows with lips, and hair share the second.
    /// </summary>
    [As("listSkinColor")] readonly List<Texel> m_listSkinColor = [];
    [As("listFaceColor")] readonly List<Texel> m_listFaceColor = [];

    /// <summary>The job's default appearance.</summary>
    public CsCustomBodyObject DefaultCustom => m_csDefaultCustom;

    /// <summary>The appearance being edited.</summary>
    public CsCustomBodyObject TempCustom => m_csTempCustom;

    public void Init()
    {
        Log.Info("CsCustomizingManager.Init() ");
        // Starts with job 1, so that TempCustom can be read before a job is chosen.
        SetCustomObject(1);
        SetCsutomColor();
    }

    /// <summary>
    /// Two separate objects are needed: with one shared object, each edit would change the default
    /// too, and there would be nothing to reset to.
    /// </summary>
    public void SetCustomObject(int nJobId) =>
        (m_csDefaultCustom, m_csTempCustom) = (CsCustomBodyObject.Default(nJobId), CsCustomBodyObject.Default(nJobId));

    public void SetCsutomColor()
    {
        m_listSkinColor.Refill(CsCustomPresets.SkinColors);
        m_listFaceColor.Refill(CsCustomPresets.FeatureColors);
    }

    /// <summary>Dresses a model as a new hero of a job, with bCreate in the showcase gear. From then on, changes apply to it.</summary>
    public void InitCustom(int nJobId, Node trHero, bool bCreate)
    {
        // The model is taken first, because the next step needs its equipment. The stored
        // appearance is not switched to nJobId here; SetCustomObject does that.
        TakeModel(trHero);
        if (m_csEquipment != null)
            m_csEquipment.MidChangeEquipments(new(nJobId, bCreate), false);
    }

    /// <summary>
    /// Both fields change together, so that the equipment belongs to the model passed with it. Null
    /// clears both, which stops changes from being applied.
    /// </summary>
    void TakeModel(Node? trHero) => (m_trHero, m_csEquipment) = (trHero, trHero == null ? null : trHero.Find<CsEquipment>());

    public void SetCustomData(CsHeroCustomData data)
    {
        // Starts from the job's defaults and then overwrites the edited copy with the record.
        // m_csDefaultCustom keeps the defaults, so Reset leads back to those and not to the
        // recorded hero.
        SetCustomObject(data.JobId);
        m_csTempCustom.CustomPresetHair = data.CustomPresetHair;
        var face = m_csTempCustom.CustomFace;
        face[EnCustomFace.JawHeight] = data.CustomFaceJawHeight;
        face[EnCustomFace.JawWidth] = data.CustomFaceJawWidth;
        face[EnCustomFace.JawEndHeight] = data.CustomFaceJawEndHeight;
        face[EnCustomFace.FaceWidth] = data.CustomFaceWidth;
        face[EnCustomFace.EyebrowHeight] = data.CustomFaceEyebrowHeight;
        face[EnCustomFace.EyebrowRotation] = data.CustomFaceEyebrowRotation;
        face[EnCustomFace.EyesWidth] = data.CustomFaceEyesWidth;
        face[EnCustomFace.NoseHeight] = data.CustomFaceNoseHeight;
        face[EnCustomFace.NoseWidth] = data.CustomFaceNoseWidth;
        face[EnCustomFace.MouthHeight] = data.CustomFaceMouthHeight;
        face[EnCustomFace.MouthWidth] = data.CustomFaceMouthWidth;
        var body = m_csTempCustom.CustomBody;
        body[EnCustomBody.HeadSize] = data.CustomBodyHeadSize;
        body[EnCustomBody.ArmsLength] = data.CustomBodyArmsLength;
        body[EnCustomBody.ArmsWidth] = data.CustomBodyArmsWidth;
        body[EnCustomBody.ChestSize] = data.CustomBodyChestSize;
        body[EnCustomBody.WaistWidth] = data.CustomBodyWaistWidth;
        body[EnCustomBody.HipsSize] = data.CustomBodyHipsSize;
        body[EnCustomBody.PelvisWidth] = data.CustomBodyPelvisWidth;
        body[EnCustomBody.LegsLength] = data.CustomBodyLegsLength;
        body[EnCustomBody.LegsWidth] = data.CustomBodyLegsWidth;
        // The colour indices are stored without a check. One outside its palette stays in the
        // appearance, but Apply skips it.
        m_csTempCustom.SetCustomColor(EnCustomColor.Skin, data.CustomColorSkin);
        m_csTempCustom.SetCustomColor(EnCustomColor.Eyes, data.CustomColorEyes);
        // The record speaks of beard and eyebrow where the appearance has eyebrows and lips; it is
        // the same index.
        m_csTempCustom.SetCustomColor(EnCustomColor.EyeBrowAndLips, data.CustomColorBeardAndEyebrow);
        m_csTempCustom.SetCustomColor(EnCustomColor.Hair, data.CustomColorHair);
    }

    /// <summary>Applies the hero's own shape to a model that has just been dressed.</summary>
    public void SetMyHeroCustom(CsHeroCustomData data, Node trHero, bool bFaceCustom)
    {
        Log.Info($"SetMyHeroCustom   : {bFaceCustom}");
        // From here on, this model also receives changes made on the editing page, as there is
        // just one current model.
        TakeModel(trHero);
        SetCustomData(data);
        m_csDefaultCustom.JobId = m_csTempCustom.JobId = data.JobId;
        if (bFaceCustom)
        {
            SetCustom();
            return;
        }
        // Without the face, body and colours are still applied. The hair style is just stored in
        // either case, so dressing the model has to supply it.
        SetCustomBodySize(m_csTempCustom);
        SetCustomColor(m_csTempCustom);
    }

    public void SetCustom()
    {
        SetCustomFace(m_csTempCustom);
        SetCustomBodySize(m_csTempCustom);
        SetCustomColor(m_csTempCustom);
    }

    public void SetCustomFace(CsCustomBodyObject custom)
    {
        foreach (var (enFace, nValue) in custom.CustomFace)
            Apply(enFace, nValue);
    }

    public void SetCustomBodySize(CsCustomBodyObject custom)
    {
        foreach (var (enBody, nValue) in custom.CustomBody)
            Apply(enBody, nValue);
    }

    public void SetCustomColor(CsCustomBodyObject custom)
    {
        foreach (var (enColor, nIndex) in custom.CustomColor)
            Apply(enColor, nIndex);
    }

    public void ChangeCustomFace(EnCustomFace enCustomFace, int nValue)
    {
        // Stored before it is applied, and without a range check, so limits are up to the caller.
        m_csTempCustom.SetCustomFace(enCustomFace, nValue);
        Apply(enCustomFace, nValue);
    }

    public void ChangeCustomBody(EnCustomBody enCustomBody, int nValue)
    {
        m_csTempCustom.SetCustomBody(enCustomBody, nValue);
        Apply(enCustomBody, nValue);
    }

    public void ChangeCustomColor(EnCustomColor enCustomColor, int nValue)
    {
        // An index outside the palette is neither stored nor applied. With 34 colours, 33 is
        // accepted, while 34 and -1 are not.
        if (!IsInPalette(enCustomColor, nValue))
            return;
        m_csTempCustom.SetCustomColor(enCustomColor, nValue);
        Apply(enCustomColor, nValue);
    }

    void Apply(EnCustomFace enFace, int nValue)
    {
        if (m_csEquipment != null)
            m_csEquipment.UpdateFaceSize(m_trHero, enFace, nValue);
    }

    void Apply(EnCustomBody enBody, int nValue)
    {
        if (m_csEquipment != null)
            m_csEquipment.UpdateBodySize(m_trHero, enBody, nValue);
    }

    void Apply(EnCustomColor enColor, int nIndex)
    {
        // The check is repeated here because SetCustomData can store an index that
        // ChangeCustomColor would refuse.
        if (m_csEquipment != null && IsInPalette(enColor, nIndex))
            m_csEquipment.UpdateColor(enColor, PaletteOf(enColor)[nIndex]);
    }

    List<Texel> PaletteOf(EnCustomColor enColor) => enColor == EnCustomColor.Skin ? m_listSkinColor : m_listFaceColor;

    /// <summary>
    /// As uint, a negative index becomes a huge number, so one comparison covers both ends.
    /// </summary>
    bool IsInPalette(EnCustomColor enColor, int nIndex) => (uint)nIndex < PaletteOf(enColor).Count;

    /// <summary>Applies one of the job's presets for hair, face or body. An unknown preset just refreshes the current shape.</summary>
    public void ChangeCustomFreeSet(EnCustomFreeSet enCustomFreeSet, int nJobId, int nValue, bool bIntro)
    {
        switch (enCustomFreeSet)
        {
            case EnCustomFreeSet.Hair:
                m_csTempCustom.CustomPresetHair = nValue;
                if (m_csEquipment != null)
                    m_csEquipment.UpdateFreeSet(EnEquipType.Hair, nJobId, nValue);
                // The colours are applied again, so that the chosen hair colour also reaches the
                // new style.
                SetCustomColor(m_csTempCustom);
                break;
            case EnCustomFreeSet.Face:
                // Writes the preset's values over the edited ones, so slider changes made before
                // are lost; preset 0 sets each value to 100.
                CsCustomPresets.Face(nJobId, nValue, m_csTempCustom.CustomFace);
                SetCustomFace(m_csTempCustom);
                break;
            case EnCustomFreeSet.Body:
                CsCustomPresets.Body(nJobId, nValue, m_csTempCustom.CustomBody);
                SetCustomBodySize(m_csTempCustom);
                break;
        }
    }

    public void Reset()
    {
        Log.Info("CsCustomizingManager.Reset() ");
        // The job is read from the old default before both objects are replaced, so a reset keeps
        // the job.
        SetCustomObject(m_csDefaultCustom.JobId);
        // Otherwise the model's hair would differ from the hero's in the end.
        ChangeCustomFreeSet(EnCustomFreeSet.Hair, m_csDefaultCustom.JobId, m_csDefaultCustom.CustomPresetHair, true);
        SetCustom();
    }

    /// <summary>Stores the appearance in the record of a hero that is about to be created.</summary>
    public CsLobbyHero SaveObject(CsLobbyHero hero)
    {
        // The lookups throw for a missing key, so the appearance must have a value for each
        // member, as Default ensures. The record passed in is changed in place and returned.
        var (face, body) = (m_csTempCustom.CustomFace, m_csTempCustom.CustomBody);
        // In a hero's record, the hair number is two lower than the model's. The first style is therefore -1.
        hero.CustomPresetHair = m_csTempCustom.CustomPresetHair - 1;
        hero.CustomFaceJawHeight = face[EnCustomFace.JawHeight];
        hero.CustomFaceJawWidth = face[EnCustomFace.JawWidth];
        hero.CustomFaceJawEndHeight = face[EnCustomFace.JawEndHeight];
        hero.CustomFaceWidth = face[EnCustomFace.FaceWidth];
        hero.CustomFaceEyebrowHeight = face[EnCustomFace.EyebrowHeight];
        hero.CustomFaceEyebrowRotation = face[EnCustomFace.EyebrowRotation];
        hero.CustomFaceEyesWidth = face[EnCustomFace.EyesWidth];
        hero.CustomFaceNoseHeight = face[EnCustomFace.NoseHeight];
        hero.CustomFaceNoseWidth = face[EnCustomFace.NoseWidth];
        hero.CustomFaceMouthHeight = face[EnCustomFace.MouthHeight];
        hero.CustomFaceMouthWidth = face[EnCustomFace.MouthWidth];
        hero.CustomBodyHeadSize = body[EnCustomBody.HeadSize];
        hero.CustomBodyArmsLength = body[EnCustomBody.ArmsLength];
        hero.CustomBodyArmsWidth = body[EnCustomBody.ArmsWidth];
        hero.CustomBodyChestSize = body[EnCustomBody.ChestSize];
        hero.CustomBodyWaistWidth = body[EnCustomBody.WaistWidth];
        hero.CustomBodyHipsSize = body[EnCustomBody.HipsSize];
        hero.CustomBodyPelvisWidth = body[EnCustomBody.PelvisWidth];
        hero.CustomBodyLegsLength = body[EnCustomBody.LegsLength];
        hero.CustomBodyLegsWidth = body[EnCustomBody.LegsWidth];
        hero.CustomColorSkin = m_csTempCustom.GetCustomColor(EnCustomColor.Skin);
        hero.CustomColorEyes = m_csTempCustom.GetCustomColor(EnCustomColor.Eyes);
        hero.CustomColorBeardAndEyebrow = m_csTempCustom.GetCustomColor(EnCustomColor.EyeBrowAndLips);
        hero.CustomColorHair = m_csTempCustom.GetCustomColor(EnCustomColor.Hair);
        return hero;
    }
}
