namespace Mrvn;

// The looks that the player has given a hero, shown on its model. What a value does to bones and colours stands with the
// models, in content/rigs/human.look.
public partial class CsEquipment
{
    const int c_nNeutral = CsCustomBodyObject.Neutral;

    /// <summary>Metres that a leg grows with each point of its value.</summary>
    const float c_flLegsPerPoint = .002f;

    /// <summary>Where heroes stand whom nobody plays: on the terrace of the intro.</summary>
    const float c_flPreviewGround = -.27f;

    /// <summary>Dresses the hero in the quality of menus: its gear, or the costume above it.</summary>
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
            Lift(trHero, (flValue - c_nNeutral) * c_flLegsPerPoint);
    }

    // Longer legs need more room below.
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

    /// <summary>Below a helmet, everything keeps its own colour.</summary>
    public void UpdateColor(EnCustomColor enCustomColor, Texel color)
    {
        if (Find<Figure>() is not { Model: not null } figure)
            return;
        var own = figure.Model.Palette[(int)enCustomColor];
        var tint = m_bHelmet ? Vector3.One : new Vector3(color.R, color.G, color.B) / 255;
        figure.Customise().Color((int)enCustomColor, enCustomColor == EnCustomColor.Skin || m_bHelmet ? own * tint : tint);
    }

    public void UpdateFreeSet(EnEquipType enType, int nJobId, int nValue)
    {
        if (enType != EnEquipType.Hair)
            return;
        RemoveEquipment(EnEquipType.Hair);
        ChangeHair(nJobId, nValue, m_bMid);
    }
}
