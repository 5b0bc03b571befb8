/*
 * Shows the elite monsters of a chosen region, with kill bonuses, the next appearance and the
 * entries left for the elite dungeon. Choose sets m_csCategory and its first m_csMaster, and
 * picking a row replaces m_csMaster; both then redraw. Draw fills the two lists and hands the
 * selected monster to UpdateEliteMonsterInfo and the dungeon part to UpdateDungeonEnterButton,
 * which also runs every second. Spawn times and dungeon entries are worked out from SecondsToday,
 * the seconds since midnight of the hero's clock.
 */
namespace Mrvn;

/// <summary>
/// Elite monsters: where each lives and when it next appears, the bonuses from hunting it so far, and buttons to go there or enter its
/// dungeon.
/// </summary>
public class CsPopupEliteBook : CsPopupSub
{
    Template m_goCategory;
    Template m_goType;
    /// <summary>
    /// This and m_csMaster can be null despite their types: there may be no region, or a region
    /// without monsters.
    /// </summary>
    CsEliteMonsterCategory m_csCategory;
    CsEliteMonsterMaster m_csMaster;

    static CsEliteManager Elites => CsEliteManager.Instance;

    protected override object[] Sources => [Hub, Elites];

    /// <summary>
    /// The null test keeps monsters without a category from matching when no region is selected.
    /// </summary>
    List<CsEliteMonsterMaster> Masters =>
        Data.EliteMonsterMasterList.FindAll(master => master.EliteMonsterCategory != null && master.EliteMonsterCategory == m_csCategory);

    static List<CsEliteMonster> MonstersOf(CsEliteMonsterMaster master) =>
        Data.EliteMonsterList.FindAll(monster => monster.EliteMonsterMaster == master);

    protected override void InitializeUI()
    {
        GetLabel("TextCompleted").Text = Text("A85_TXT_00001");
        GetLabel("TextRenewalTime/TextNextRenewal").Text = Text("A85_TXT_00002");
        GetLabel("ActivateAttrList/TextAttrActivate").Text = Text("A85_TXT_00003");
        GetLabel("TextRenewal").Text = Text("A85_TXT_00004");
        GetLabel("Stamina/TextLayout/TextFull").Text = Text("A13_TITLE_00003");
        Bind("ButtonShortCut", "A85_BTN_00002", OnClickGoMonster);
        Bind("ButtonChallenge", "A85_BTN_00001", OnClickEnterEliteDungeon);
        Bind(Get<Button>("Stamina/ButtonPlus"), CsStaminaBar.OnClickChargeStamina);
    }

    /// <summary>Always opens on the first region.</summary>
    protected override void Shown()
    {
        // The selection is made before the base class continues, so it never works with the one
        // from an earlier visit.
        Choose(Data.EliteMonsterCategoryList.FirstOrDefault());
        base.Shown();
    }

    void Choose(CsEliteMonsterCategory? category)
    {
        m_csCategory = category!;
        // Masters filters by m_csCategory, so the region has to be assigned first.
        m_csMaster = Masters.FirstOrDefault()!;
        Get<ScrollView>("Scroll View").ToStart();
        Redraw();
    }

    [Hears(
        "EventEliteMonsterKillCountUpdated",
        "EventEliteMonsterRemoved",
        "EventEliteMonsterSpawn",
        "EventStaminaBuy",
        "EventStaminaAutoRecovery",
        "EventStaminaScheduleRecovery",
        "EventDateChanged"
    )]
    protected override void Draw()
    {
        GetLabel("Stamina/TextLayout/TextStamina").Text = Text("INPUT_SLASH", MyHero.Stamina, Config.MaxStamina);
        Get<Node>("Stamina/TextLayout/TextFull").Active = MyHero.Stamina >= Config.MaxStamina;
        Rows.Fill(Get<Node>("CategoryList"), m_goCategory, Data.EliteMonsterCategoryList, DrawCategory, m_csCategory, Choose);
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goType, Masters, DrawMaster, m_csMaster, master =>
        {
            m_csMaster = master;
            Redraw();
        });
        GetLabel("TextCompletedValue").Text = Text("PUBLIC_TXT_PER", Completed.ToString("##0"));
        // Completed and the list of masters cope with a missing region, so Draw gets this far even
        // without one.
        ShowWork(m_csCategory != null);
        // A region may have no elite monsters yet.
        foreach (var strPart in (ReadOnlySpan<string>)["ActivateAttrList", "TextRenewal", "TextRenewalTime", "ButtonShortCut"])
            Get<Node>(strPart).Active = m_csMaster != null;
        // Has to follow the loop above, which shows both renewal texts; UpdateEliteMonsterInfo
        // then hides one of them.
        if (m_csMaster != null)
            UpdateEliteMonsterInfo();
        else
            Stage.On(Get<Node>("3DMonster")).Clear();
        UpdateDungeonEnterButton();
    }

    void DrawCategory(Node row, CsEliteMonsterCategory category)
    {
        var label = GetLabel(row, "TextContentName");
        label.Text = string.Format(category.Name, category.RecommendMinHeroLevel, category.RecommendMaxHeroLevel);
        label.Color = category == m_csCategory ? UI.ColorWhite : UI.ColorGray;
    }

    static void DrawMaster(Node row, CsEliteMonsterMaster master) => GetLabel(row, "Text").Text = string.Format(master.Name, master.Level);

    // The selected monster

    void UpdateEliteMonsterInfo()
    {
        var monsters = MonstersOf(m_csMaster);
        // The template decides how many rows there are: the loop ends at the first missing
        // ActivateAttr node. Row 0 stands for star grade 1, row 1 for grade 2 and so on.
        for (var i = 0; Find<Node>($"ActivateAttrList/ActivateAttr{i}") is var row && row != null; i++)
        {
            // A grade without bonus steps is hidden, and must be, since DrawSteps reads the last
            // step and would throw on an empty list.
            row.Active = monsters.Find(monster => monster.StarGrade == i + 1) is { EliteMonsterKillAttrValueList.Count: > 0 };
            if (row.Active)
                DrawSteps(row, monsters.Find(monster => monster.StarGrade == i + 1)!);
        }
        // One living monster of any star grade is enough to replace the time of the next
        // appearance with the renewal text.
        var bOut = monsters.Exists(monster => Elites.EliteMonsterSpawned(monster.EliteMonsterId));
        (Get<Node>("TextRenewal").Active, Get<Node>("TextRenewalTime").Active) = (bOut, !bOut);
        if (NextSpawn is { } next)
            GetLabel("TextRenewalTime").Text = Times.OfDay(next.SpawnTime);
        if (Data.GetMonsterInfo(m_csMaster.DisplayMonsterId)?.MonsterCharacter is { } character)
            Stage.On(Get<Node>("3DMonster")).Show("Prefab/MonsterObject/" + character.TemplateName);
        else
            Stage.On(Get<Node>("3DMonster")).Clear();
    }

    static void DrawSteps(Node row, CsEliteMonster monster)
    {
        var (steps, nKills) = (monster.EliteMonsterKillAttrValueList, Elites.MyKillCount(monster.EliteMonsterId));
        // Find takes the first step beyond the kills, so the steps must be sorted by ascending
        // KillCount. With steps at 10, 50 and 100, 30 kills give 50 as the next; 100 kills leave
        // none.
        var (reached, next) = (monster.GetEliteMonsterKillAttrValue(nKills), steps.Find(step => step.KillCount > nKills));
        GetLabel(row, "TextAttrName").Text = monster.Attr?.Name ?? "";
        GetLabel(row, "TextPrevAttrValue").Text = (reached?.AttrValue?.Value ?? 0).ToString("#,##0");
        GetLabel(row, "TextNextAttrValue").Text = next == null ? Text("A85_TXT_00005") : (next.AttrValue?.Value ?? 0).ToString("#,##0");
        // Once all steps are reached, both numbers stop at the last one: 120 kills with a last
        // step of 100 show as 100 and 100.
        GetLabel(row, "TextCount").Text = Text("A85_TXT_01001", Math.Min(nKills, steps[^1].KillCount), (next ?? steps[^1]).KillCount);
    }

    /// <summary>After the last appearance of the day comes the first one of the next day.</summary>
    CsEliteMonsterSpawnSchedule? NextSpawn =>
        m_csMaster.EliteMonsterSpawnScheduleList.Find(hour => hour.SpawnTime > SecondsToday)
        ?? m_csMaster.EliteMonsterSpawnScheduleList.FirstOrDefault();

    /// <summary>
    /// Whole seconds from 0 to 86399, starting over at midnight.
    /// </summary>
    static int SecondsToday => (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;

    /// <summary>The percentage of bonuses the hero has earned from this region's monsters.</summary>
    float Completed
    {
        get
        {
            // Every step of every star grade counts as one bonus. With 12 steps in the region and
            // 3 reached, the result is 25; a region without steps gives 0 instead of dividing by
            // zero.
            var monsters = Masters.SelectMany(MonstersOf).ToList();
            var nTotal = monsters.Sum(monster => monster.EliteMonsterKillAttrValueList.Count);
            return nTotal == 0
                ? 0
                : 100f
                    * monsters.Sum(monster =>
                        monster.EliteMonsterKillAttrValueList.Count(step => step.KillCount <= Elites.MyKillCount(monster.EliteMonsterId))
                    )
                    / nTotal;
        }
    }

    // Its dungeon: new entries are granted every few hours

    static CsEliteDungeon? Lair => Data.EliteDungeon is { EnterCountAddInterval: > 0 } dungeon ? dungeon : null;

    /// <summary>
    /// Lair must not be null here, and its positive interval keeps the division valid. With 2 base
    /// entries, an interval of 14400 and 1 entry used, second 30000 of the day gives 2 + 2 - 1 = 3.
    /// </summary>
    static int Entries => Lair!.BaseEnterCount + SecondsToday / Lair.EnterCountAddInterval - Elites.DailyEliteDungeonPlayCount;

    /// <summary>
    /// Entries are gained as the clock advances, without an event, so the count and the countdown
    /// are refreshed here.
    /// </summary>
    protected override void EverySecond() => UpdateDungeonEnterButton();

    void UpdateDungeonEnterButton()
    {
        foreach (var strPart in (ReadOnlySpan<string>)["ButtonChallenge", "TextRemaningTime"])
            Get<Node>(strPart).Active = Lair != null;
        // Leaving here is necessary, because Entries reads Lair without a check.
        if (Lair == null)
            return;
        GetLabel("ButtonChallenge/TextCount").Text = Entries.ToString("#,##0");
        UI.DisplayButtonInteractable(Get<Button>("ButtonChallenge"), m_csMaster != null && Entries >= 1);
        // Runs from the full interval down to 1 and never shows 0: at second 30000 with an
        // interval of 14400, 13200 seconds remain.
        GetLabel("TextRemaningTime").Text = Times.Clock(Lair.EnterCountAddInterval - SecondsToday % Lair.EnterCountAddInterval);
    }

    void OnClickEnterEliteDungeon()
    {
        // Evaluated anew at the click instead of relying on how the button was last drawn.
        if (m_csMaster != null && Lair != null && Entries >= 1)
            CsDungeonManager.Instance.SendContinentExitForEliteDungeonEnter(m_csMaster.EliteMonsterMasterId);
    }

    void OnClickGoMonster()
    {
        // A selected master implies a selected region, so m_csCategory needs no check of its own;
        // its continent may still be missing.
        if (m_csMaster == null || m_csCategory.Continent is not { } land || !GoTo.CanSetOff() || !GoTo.MayEnter(land.ContinentId))
            return;
        Elites.AutoMoveToEliteMonster(
            land.ContinentId,
            new(m_csMaster.XPosition, m_csMaster.YPosition, m_csMaster.ZPosition)
        );
        // The popups close only if the hero is really on the way, so a journey that didn't start
        // leaves the page open.
        if (GoTo.HasSetOut(EnAutoStateType.Move))
            Hub.OnEventCloseAllPopup();
    }
}
