/*
 * Draws the costume shelf of the gem shop and keeps what the hero is trying on. The other part of
 * the class calls PrepareCostumes once, OpenCostumes when the shelf is chosen and DrawCostumes at
 * each redraw. Selecting a product changes the ids below, then reloads the model and redraws, so
 * the model and the toggles show the same choice. The selection lives only in these fields; buying
 * goes through the common product row.
 */
namespace Mrvn;

// Costumes, effects and mounts are shown beside the hero, who tries on whatever the player selects. Other players don't see this.
public partial class CsPopupDiaShop
{
    const string c_strCostume = "CategoryDiaShopList/Costume";

    /// <summary>
    /// The position in this array is the number in the toggle's name, and DrawCostumes finds the
    /// same toggles by enum value, so the order must match the enum.
    /// </summary>
    static readonly string[] s_astrFilter = ["A117_TXT_00010", "A117_TXT_00011", "A117_TXT_00012", "A117_TXT_00013"];

    Template m_goCostumeProduct;
    EnDiaShopCostumeProductType m_enSelectCostumeProductType;

    // What the hero is trying on; 0 for what he is wearing anyway.
    int m_nSelectCostumeId;
    int m_nSelectCostumeEffectId;
    int m_nMountId;
    /// <summary>
    /// Goes with m_nMountId: both are set together and cleared together, and MountModel needs both.
    /// </summary>
    int m_nMountLevel;

    void PrepareCostumes()
    {
        Bind(Get<Button>(c_strCostume + "/ButtonReset"), OnClickResetModel);
        foreach (var (i, strKey) in s_astrFilter.Index())
            GetLabel($"{c_strCostume}/ToggleList/Toggle{i}/Label").Text = Text(strKey);
    }

    /// <summary>Opens with all products. Anything the hero was trying on before stays on.</summary>
    void OpenCostumes()
    {
        m_enSelectCostumeProductType = EnDiaShopCostumeProductType.Total;
        LoadCharacterModel();
    }

    void DrawCostumes(IEnumerable<CsDiaShopProduct> products)
    {
        foreach (var enType in Enum.GetValues<EnDiaShopCostumeProductType>())
            Rows.Offer(
                Get<Toggle>($"{c_strCostume}/ToggleList/Toggle{(int)enType}"),
                enType,
                enType == m_enSelectCostumeProductType,
                OnValueChangedCostumeProductType
            );
        // Total lets all products through; any other filter compares its number with the product's
        // type.
        var shown = products.Where(product =>
            m_enSelectCostumeProductType == EnDiaShopCostumeProductType.Total
            || product.CostumeProductType == (int)m_enSelectCostumeProductType
        );
        Rows.Fill(Get<Node>(c_strCostume + c_strGoods), m_goCostumeProduct, shown, (row, product) =>
        {
            // Price, limit and buy button are the same as on the other shelves; only the toggle
            // for trying on is added.
            UpdateDiaShopProduct(row, product);
            var toggle = row.Get<Toggle>("ToggleCostumeProduct");
            // Products of type 0 can't be tried on, but they stay in the list and can be bought.
            toggle.Interactable = product.CostumeProductType != 0;
            // Silent, because the handler would load the model again at each redraw.
            toggle.SetSilently(IsTriedOn(product.Item));
            toggle.Changed.Set(bOn => OnValueChangedCostumeProduct(bOn, product.Item), _ => UI.PlayUISound(EnUISoundType.Toggle));
        });
    }

    void OnValueChangedCostumeProductType(EnDiaShopCostumeProductType enType)
    {
        m_enSelectCostumeProductType = enType;
        Redraw();
    }

    /// <summary>
    /// An effect that isn't found gives -1 from EffectOf, which can't match the 0 of an empty
    /// selection, so such a product never looks tried on.
    /// </summary>
    bool IsTriedOn(CsItem item) => item.EnItemType switch
    {
        EnItemType.Costume => m_nSelectCostumeId == item.Value1,
        EnItemType.CostumeEffect => m_nSelectCostumeEffectId == EffectOf(item),
        EnItemType.Mount => m_nMountId == item.Value1,
        _ => false,
    };

    /// <summary>Either the item names its effect, or the effect names its item.</summary>
    static int EffectOf(CsItem item) =>
        Data.CostumeEffectList.Find(effect =>
            effect.CostumeEffectId == item.Value1 || effect.RequiredItem?.ItemId == item.ItemId
        )?.CostumeEffectId
        ?? -1;

    /// <summary>Only one of each kind at a time. Clicking it again takes it off.</summary>
    void OnValueChangedCostumeProduct(bool bOn, CsItem item)
    {
        switch (item.EnItemType)
        {
            // The guards here and below skip items whose costume or effect is unknown. The
            // selection then stays as it was, and the redraw sets the toggle back.
            case EnItemType.Costume when Data.GetCostume(item.Value1) != null: m_nSelectCostumeId = bOn ? item.Value1 : 0; break;
            case EnItemType.CostumeEffect when EffectOf(item) > 0: m_nSelectCostumeEffectId = bOn ? EffectOf(item) : 0; break;
            // A mount item with level 0 is shown at level 1.
            case EnItemType.Mount: (m_nMountId, m_nMountLevel) = bOn ? (item.Value1, Math.Max(1, item.Value2)) : (0, 0); break;
        }
        // The model is loaded from the new ids. The redraw then clears the toggle of the product
        // that was on before, as each kind has only one id.
        LoadCharacterModel();
        Redraw();
    }

    void OnClickResetModel()
    {
        (m_nSelectCostumeId, m_nSelectCostumeEffectId, m_nMountId, m_nMountLevel) = (0, 0, 0, 0);
        LoadCharacterModel();
        Redraw();
    }

    void LoadCharacterModel() =>
        Stage.On(Get<Node>(c_strCostume + "/3DCharacter")).ShowHero(m_nSelectCostumeId, m_nSelectCostumeEffectId, MountModel);

    /// <summary>
    /// The level decides the quality, and the quality decides which look of the mount is used. If
    /// the mount, its level or that quality isn't found, the result is null.
    /// </summary>
    string? MountModel =>
        Data.GetMount(m_nMountId) is { } mount && Data.GetMountLevelMaster(m_nMountLevel)?.MountQualityMaster is { } quality
        ? mount.GetMountQuality(quality.Quality)?.TemplateName : null;
}
