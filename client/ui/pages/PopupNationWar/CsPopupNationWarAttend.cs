namespace Mrvn;

/// <summary>Asks whether the hero wants to join his nation's war, which has just started. Without an answer he stays where he is.</summary>
public class CsPopupNationWarAttend : Page
{
    float m_flRemainingTime;

    public event Delegate? EventCloseNationWarAttend;

    static CsNationWarManager War => CsNationWarManager.Instance;

    protected override object[] Sources => [Hub, War, CsDungeonManager.Instance];

    protected override void InitializeUI()
    {
        m_flRemainingTime = Time.Real + (Data.NationWar?.JoinPopupDisplayDuration ?? 0);
        GetLabel("ImageBackground/ImageGlow/Text").Text = Text("A70_TXT_00001");
        GetLabel("ImageBackground/ImageAttend/Text").Text = Text("A70_TXT_00002");
        Bind("ImageBackground/ImageAttend/ButtonNonAttend", "A70_BTN_00001", OnClickNonAttend);
        Bind("ImageBackground/ImageAttend/ButtonAttend", "A70_BTN_00002", OnClickAttend);
        EscapeKey.Closes(Node, OnClickNonAttend);
    }

    protected override void Draw()
    {
        if (War.GetMyHeroNationWarDeclaration() is not { } war)
            return;
        CsPopupNationWarResult.DrawNation(Get<Node>("ImageBackground/NationWarInfo/ImageNationOffense"), war.NationId);
        CsPopupNationWarResult.DrawNation(Get<Node>("ImageBackground/NationWarInfo/ImageNationDefense"), war.TargetNationId);
    }

    protected override void EverySecond()
    {
        if (m_flRemainingTime < Time.Real)
            OnEventCloseNationWarAttend();
    }

    void OnClickNonAttend() => OnEventCloseNationWarAttend();

    /// <summary>The hero is about to enter a dungeon, from which he can't join, or is following a call to the war.</summary>
    [Hears("EventDungeonSetOut", "EventNationWarCallTransmission")]
    void OnSetOut() => OnEventCloseNationWarAttend();

    void OnClickAttend()
    {
        if (
            War.IsNaionWar()
            && !CsIngameData.Instance.MyHeroDead
            && !CsCartManager.Instance.IsMyHeroRidingCart
            && MyHero.Level >= Config.PvpMinHeroLevel
        )
        {
            if (!War.SendNationWarJoin())
                return;
            Hub.OnEventCloseAllPopup();
        }
        OnEventCloseNationWarAttend();
    }

    /// <summary>The scene that opened this page also closes it.</summary>
    [Hears]
    public void OnEventCloseNationWarAttend() => EventCloseNationWarAttend?.Invoke();
}
