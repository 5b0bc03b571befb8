/*
 * Shows the field bosses as a selectable list, with level, name, place and model of the selected
 * one beside it. InitializeUI fills the spawn times and rewards once, since they belong to the
 * event as a whole, and selects the first boss. Draw then rebuilds whatever depends on
 * m_csFieldBoss, and a click on a row changes that field and asks for a redraw. The start button
 * reads the same field to send the hero to the boss.
 */
namespace Mrvn;

/// <summary>Field bosses: where and when they appear, what they drop, and a button to go there.</summary>
public class CsPopupFieldBoss : Popup
{
    const string c_strTemplates = "GUI/PopupFieldBoss/";

    // Set by the template.
    Template m_goItemSlot;

    CsFieldBoss? m_csFieldBoss;

    static CsFieldBossEvent Event => Data.FieldBossEvent!;

    protected override void InitializeUI()
    {
        Bind(Get<Button>("ButtonEscape"), Close);
        Bind("ButtonStart", "A115_TXT_00006", OnClickButtonStart);
        // StartTime is in seconds: 45000 gives 45000 / 3600 = 12 for the hour and 45000 / 60 % 60
        // = 30 for the minutes.
        if (UI.LoadAsset<Template>(c_strTemplates + "TextSpawnTimeDetail") is { } time)
            Rows.Fill(Get<Node>("SpawnTimeDetail"), time, Event.FieldBossEventScheduleList, (row, hours) =>
                row.Get<Label>().Text = Text(
                    "A115_TXT_00004",
                    (hours.StartTime / 3600).ToString("00"),
                    (hours.StartTime / 60 % 60).ToString("00")
                )
            );
        Rows.Fill(Get<Node>("ItemList"), m_goItemSlot, Event.FieldBossEventAvailableRewardList, (row, reward) =>
            UI.DisplaySmallItemSlot(row, reward.Item, false, 0)
        );
        // Stays null when the event has no bosses; Draw then disables the start button and skips
        // the details.
        m_csFieldBoss = Event.FieldBossList.FirstOrDefault();
    }

    protected override void Draw()
    {
        if (UI.LoadAsset<Template>(c_strTemplates + "MonsterItem") is { } item)
            Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), item, Event.FieldBossList, DrawBoss, m_csFieldBoss, boss =>
            {
                m_csFieldBoss = boss;
                Redraw();
            });
        Get<Button>("ButtonStart").Interactable = m_csFieldBoss != null;
        if (m_csFieldBoss is not { } boss)
            return;
        var monster = MonsterOf(boss);
        GetLabel("TextMonsterLv").Text = Text("INPUT_LEVEL", monster?.Level);
        GetLabel("TextMonsterName").Text = Text("A115_TXT_01002", boss.Name);
        GetLabel("TextSpawnLocateDetail").Text = Text("A115_TXT_01003", boss.Continent.Name);
        // A boss without a known character clears the stage, as the model of the boss selected
        // before would otherwise remain.
        if (monster?.MonsterCharacter is { } character)
            Stage.On(Get<Node>("3DMonster")).Show("Prefab/MonsterObject/" + character.TemplateName);
        else
            Stage.On(Get<Node>("3DMonster")).Clear();
    }

    static CsMonsterInfo? MonsterOf(CsFieldBoss boss) => Data.GetMonsterInfo(boss.MonsterArrange.MonsterId);

    static void DrawBoss(Node row, CsFieldBoss boss)
    {
        UI.SetImage(row.Get("ImageFrame/ImageMonsterIcon"), "GUI/Items/" + boss.ImageName);
        GetLabel(row, "TextMonsterLv").Text = Text("INPUT_LEVEL", MonsterOf(boss)?.Level);
        GetLabel(row, "TextMonsterName").Text = Text("A115_TXT_01002", boss.Name);
    }

    void OnClickButtonStart()
    {
        // Can't be null on a click, because Draw makes the button interactable only while a boss
        // is selected.
        var boss = m_csFieldBoss!;
        if (!GoTo.CanSetOff() || !GoTo.MayEnter(boss.Continent.ContinentId))
            return;
        CsGameEventToIngame.Instance.OnEventMapMove(
            boss.Continent.ContinentId,
            MyHero.Nation!.NationId,
            new(boss.XPosition, boss.YPosition, boss.ZPosition),
            0
        );
        // The popups close only once the hero is really moving; if the move didn't begin, the
        // player keeps this page and his selection.
        if (!GoTo.HasSetOut(EnAutoStateType.Move))
            return;
        Close();
        Hub.OnEventCloseAllPopup();
    }
}
