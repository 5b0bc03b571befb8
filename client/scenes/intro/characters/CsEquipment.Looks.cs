namespace Mrvn;

// Applies the appearance chosen by the player to a hero's model. How each value affects bones and colours is defined with the models, in
// content/rigs/human.look.
public partial class CsEquipment
{
    const int c_nNeutral = CsCustomBodyObject.Neutral;

    /// <summary>Metres by which a leg grows with each point of its value.</summary>
    const float c_flLegsPerPoint = .002f;

    /// <summary>The ground level for heroes on the intro's terrace, which have no CsHero component.</summary>
    const float c_flPreviewGround = -.27f;

    /// <summary>Dresses the hero in the close-up quality of menus, with the costume on top of the gear.</summary>
    public void MidChangeEquipments(CsHeroCustomData csHeroCustomData, bool bInGame)
    {
        Log.Info($"MidChangeEquipments  {bInGame}");
        ChangeEquipments(csHeroCustomData, bMid: true, bInGame);
    }

    public void UpdateBodySize(Node? trHero, EnCustomBody enCustomBody, float flValue)
    {
        if (trHero == null || m_csHeroCustomData == null)
            return;
        Shape(enCustomBody.ToString(), flValue);
        RefreshWeaponAttachFollowers();
        if (enCustomBody == EnCustomBody.LegsLength)
            Lift(trHero, LiftOf(flValue));
    }

    /// <summary>How far legs of this length raise the hero's node above the ground; short legs lower it.</summary>
    internal static float LiftOf(float flLegsLength) => (flLegsLength - c_nNeutral) * c_flLegsPerPoint;

    // Longer legs raise the body.
    void Lift(Node trHero, float flOffset)
    {
        m_flLegsLengthOffset = flOffset;
        if (trHero.Find<CsHero>() != null)
            trHero.Get<Agent>().BaseOffset = flOffset;
        else if (CsGameData.Instance.MyHeroTransform == null)
            trHero.Position = trHero.Position with { Y = .5f * flOffset + c_flPreviewGround };
    }

    public void UpdateFaceSize(Node? trHero, EnCustomFace enCustomFace, float flValue)
    {
        if (trHero != null && !m_bHelmet && m_goFace != null)
            Shape(enCustomFace.ToString(), flValue);
    }

    void Shape(string strValue, float flValue)
    {
        if (Find<Figure>() is { Model: not null } figure && figure.Customise() is var look && look.Has(strValue))
            look.With(strValue, flValue);
    }

    /// <summary>Under a helmet, everything keeps its original colour.</summary>
    public void UpdateColor(EnCustomColor enCustomColor, Texel color)
    {
        if (Find<Figure>() is not { Model: not null } figure)
            return;
        var bOwn = m_bHelmet || enCustomColor == EnCustomColor.Skin && color == CsCustomPresets.OwnSkin;
        figure
            .Customise()
            .Color((int)enCustomColor, bOwn ? figure.Model.Palette[(int)enCustomColor] : new Vector3(color.R, color.G, color.B) / 255);
    }

    public void UpdateFreeSet(EnEquipType enType, int nJobId, int nValue)
    {
        if (enType != EnEquipType.Hair)
            return;
        RemoveEquipment(EnEquipType.Hair);
        ChangeHair(nJobId, nValue, m_bMid);
    }
}
