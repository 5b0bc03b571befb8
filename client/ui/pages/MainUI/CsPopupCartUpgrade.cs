namespace Mrvn;

/// <summary>The wheel of fortune for carts: the light runs upwards from the old cart, round and round, and stops at the new one.</summary>
public class CsPopupCartUpgrade : Popup
{
    const int c_nCarts = 5, c_nTicks = 20, c_nLastRound = 16;
    const float c_flTick = .1f, c_flEnd = 1;

    /// <summary>The hero was playing the quest automatically and continues with the new cart.</summary>
    bool m_bAuto;

    /// <summary>Shows nothing but a message if the hero already has the best cart.</summary>
    public static void Show(int nOldGrade, int nNewGrade)
    {
        if (nOldGrade == CsSupplySupportQuestManager.SupplySupportQuest?.SupplySupportQuestCartList.LastOrDefault()?.CartId)
        {
            Hub.OnEventToastMessage(EnToastType.Error, Text("A41_TXT_02001"));
            return;
        }
        var popup = Open<CsPopupCartUpgrade>("GUI/MainUI/PopupCartUpgrade")!;
        popup.m_bAuto = Manager.Auto;
        Manager.StopAutoPlay(popup);
        popup.Run(popup.CartChangeRoutine(nOldGrade, nNewGrade));
    }

    protected override void InitializeUI() => GetLabel("ImageBackground/Text").Text = Text("A41_TXT_01004");

    static CsSupplySupportQuestManager Manager => CsSupplySupportQuestManager.Instance;

    IEnumerator<Wait> CartChangeRoutine(int nOldGrade, int nNewGrade)
    {
        for (var i = 1; i <= c_nCarts; i++)
            Get<Node>($"ImageBackground/CartList/ToggleCart{i}/ImageLock").Active = i < nOldGrade;
        var nGrade = nOldGrade;
        for (var nTick = 0; nTick < c_nTicks; nTick++)
        {
            Get<Toggle>($"ImageBackground/CartList/ToggleCart{nGrade}").On = true;
            if (nTick < c_nLastRound || nGrade != nNewGrade)
                nGrade = nGrade == c_nCarts ? nOldGrade : nGrade + 1;
            yield return Wait.Seconds(c_flTick);
        }
        Get<Toggle>($"ImageBackground/CartList/ToggleCart{nNewGrade}").On = true;
        yield return Wait.Seconds(c_flEnd);
        Close();
    }

    /// <summary>
    /// Also runs if the player closes the wheel early. If the supply run has been lost meanwhile, the hero must not start the next one.
    /// </summary>
    protected override void OnFinalize()
    {
        base.OnFinalize();
        if (m_bAuto && Manager.QuestState != EnSupplySupportState.None)
            Manager.StartAutoPlay();
    }
}
