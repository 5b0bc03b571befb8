namespace Mrvn;

// Gifts and events, in a column that folds away to the left edge.
public partial class CsPanelMenuTop
{
    readonly List<(EnMenuId Menu, Node Button)> m_listLeft = [];
    /// <summary>The distance from the edge when unfolded. The names are wider than their buttons and must not be cut off.</summary>
    const float c_flLeftMenuEdge = 24;

    Toggle m_toggleLeftMenu;
    Node m_trGifts;
    bool m_bHasGifts;

    /// <summary>Somebody who speaks to the hero takes the place of the gifts for a few seconds.</summary>
    Node m_trSpeaker;

    /// <summary>The position when folded: only the toggle is on the screen.</summary>
    Vector2 m_vt2LeftMenuPosition;

    void InitializeLeftMenu()
    {
        var column = m_trGifts = Get<Node>("LeftMenuList");
        m_trSpeaker = Scenes.GetNode("Canvas/PanelQuest").Get("ImageDungeonNpcDialog");
        m_vt2LeftMenuPosition = column.Rect.Position;
        foreach (var csMenu in Data.GetMenuListByMenuGroup((int)EnMenuGroup.MainMenu6))
        {
            var strName = $"LeftButton{csMenu.MenuId}";
            var button = column.Find(strName) ?? m_goLeftButton.Create(column, strName);
            UI.SetImage(button, "GUI/Common/" + csMenu.ImageName);
            UI.SetText(button.Get("Text"), csMenu.Name, bStringIsKey: false);
            Bind(button.Get<Button>(), () => MenuButtons.Press((EnMenuId)csMenu.MenuId));
            button.Order = csMenu.SortNo;
            m_listLeft.Add(((EnMenuId)csMenu.MenuId, button));
        }
        m_toggleLeftMenu = column.Get<Toggle>("ToggleLeftMenu");
        m_toggleLeftMenu.Node.Order = column.Children.Length - 1;
        m_toggleLeftMenu.Changed.Set(OnValueChangedLeftMenu, _ => UI.PlayUISound(EnUISoundType.Toggle));
    }

    void OnValueChangedLeftMenu(bool bOn)
    {
        var column = m_trGifts.Rect;
        (column.Pivot, column.Position) = bOn
            ? (new Vector2(0, 1), new Vector2(c_flLeftMenuEdge, m_vt2LeftMenuPosition.Y))
            : (Vector2.One, m_vt2LeftMenuPosition);
        m_toggleLeftMenu.Get<Node>("ImageOpen").Active = !bOn;
        DrawLeftMenu();
    }

    /// <summary>When folded, the gifts would still be seen beside a notch.</summary>
    void DrawLeftMenu()
    {
        foreach (var (enMenuId, button) in m_listLeft)
        {
            button.Active = m_toggleLeftMenu.On && MenuButtons.IsOpen(enMenuId);
            if (button.Active && button.Find<Label>("TextTime") is { } label)
                DrawWait(label, enMenuId);
        }
    }

    /// <summary>The time until the next gift. There is none after the last day.</summary>
    static void DrawWait(Label label, EnMenuId enMenuId)
    {
        var now = MyHero.CurrentDateTime;
        var dSeconds = enMenuId switch
        {
            EnMenuId.OpenGift when (now.Date - MyHero.RegDate.Date).Days + 1 < Data.OpenGiftRewardList.Max(gift => gift.Day) => (
                now.Date.AddDays(1) - now
            ).TotalSeconds,
            EnMenuId.RookieGift => MyHero.RookieGiftRemainingTime,
            _ => 0,
        };
        label.Node.Active = dSeconds >= 1;
        label.Text = Times.Clock(dSeconds);
    }
}
