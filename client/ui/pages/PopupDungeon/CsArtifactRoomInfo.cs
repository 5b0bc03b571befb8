/*
 * Shows the tower in one of two states, picked on each redraw from the sweep's progress floor in
 * Room: below 1 the next floor with its requirements and reward, from 1 up the running or finished
 * sweep. Draw fills the floor list first, then hands over to DrawNextFloor or DrawClimb. The
 * tower's state is read anew from Data.ArtifactRoom; the page itself remembers just the floor it
 * last scrolled to. The buttons send requests through Dungeons, and the page changes when the
 * matching events arrive. While a sweep is shown, the page also redraws once a second for the
 * countdown.
 */
namespace Mrvn;

/// <summary>The tower of artifacts: the next floor to beat, or the progress of an automatic sweep.</summary>
public class CsArtifactRoomInfo : CsDungeonInfo
{
    /// <summary>The height of a row in the list, including the gap below.</summary>
    const float c_flFloor = 66;

    Template m_goToggleDifficulty;
    /// <summary>
    /// The floor that ScrollTo last moved to. It starts at 0, so the first draw scrolls for a
    /// current floor of 1 or more.
    /// </summary>
    int m_nScrolledTo;

    static CsArtifactRoom Room => Data.ArtifactRoom!;
    /// <summary>
    /// Highest and DrawNextFloor take the last entry as the top floor, so the list must not be
    /// empty and must end with the highest floor.
    /// </summary>
    static List<CsArtifactRoomFloor> Floors => Room.ArtifactRoomFloorList;

    /// <summary>The highest floor reached. It still has to be beaten, unless the hero has passed the top floor.</summary>
    static int Highest => Math.Min(Room.ArtifactRoomBestFloor, Floors[^1].Floor);

    /// <summary>The highest floor beaten, where a sweep ends.</summary>
    static int Beaten => Room.ArtifactRoomBestFloor - 1;

    static string Floor(string strPath) => "ImageBackground/DungeonInfo/" + strPath;
    static string Climb(string strPath) => "ImageBackground/AutoState/" + strPath;

    /// <summary>A sweep is in progress; otherwise it has finished and its rewards are waiting.</summary>
    static bool IsClimbing => Room.ArtifactRoomSweepRemainingTime > Time.Real;

    /// <summary>
    /// A hero without a VIP level has an allowance of 0. With an allowance of 3 and one reset used
    /// today, 2 are left.
    /// </summary>
    static int ResetsLeft => (MyHero.VipLevel?.ArtifactRoomInitMaxCount ?? 0) - Room.ArtifactRoomDailyInitCount;

    protected override void InitializeUI()
    {
        base.InitializeUI();
        Bind(Get<Button>(Floor("ButtonReset")), Dungeons.SendArtifactRoomInit);
        Bind(Get<Button>(Floor("ButtonAuto")), Dungeons.SendArtifactRoomSweep);
        // The player can't pick a floor here, so there is no stage number to pass and 0 is sent.
        Bind(Get<Button>(Floor("ButtonChallenge")), () => Kind.Enter(0));
        Bind(Get<Button>(Climb("ButtonAcceleration")), Dungeons.SendArtifactRoomSweepAccelerate);
        Get<Button>(Climb("ButtonAcceleration")).Careful = true; // a double click on the tower's card must not spend gems
        Bind(Get<Button>(Climb("ButtonStop")), OnClickAutoStop);
    }

    protected override void EverySecond()
    {
        // With no sweep nothing on the page counts down, so the events that Draw hears are enough.
        if (Room.ArtifactRoomSweepProgressFloor > 0)
            Redraw();
    }

    [Hears(
        "EventArtifactRoomInit",
        "EventArtifactRoomSweep",
        "EventArtifactRoomSweepNextFloorStart",
        "EventArtifactRoomSweepCompleted",
        "EventMyHeroLevelUp",
        "EventDateChanged",
        "EventArtifactRoomSweepStop", "EventArtifactRoomSweepComplete", "EventArtifactRoomSweepAccelerate")]
    protected override void Draw()
    {
        var nProgress = Room.ArtifactRoomSweepProgressFloor;
        GetLabel("ImageBackground/TextName").Text = Room.Name;
        GetLabel("ImageBackground/TextMaxFloor").Text = Text("A47_TXT_01001", Highest);
        (Get<Node>("ImageBackground/DungeonInfo").Active, Get<Node>("ImageBackground/AutoState").Active) = (nProgress < 1, nProgress >= 1);
        // The mark follows the sweep while there is one. With 5 marked, floors 1 to 4 show as
        // complete, 5 is switched on, and those above show neither.
        DrawFloors(nProgress < 1 ? Room.ArtifactRoomCurrentFloor : nProgress);
        if (nProgress < 1)
            DrawNextFloor();
        else
            DrawClimb(nProgress);
    }

    void DrawFloors(int nMarked)
    {
        var list = Get<Node>("ImageBackground/Scroll View/Viewport/Content");
        Rows.Fill(list, m_goToggleDifficulty, Floors, (entry, floor) =>
        {
            GetLabel(entry, "TextStep").Text = floor.Name;
            entry.Get("ImageComplete").Active = floor.Floor < nMarked;
            entry.Get("ImageLock").Active = false;
            // Only the current floor is marked, and the player can't change that.
            entry.Get<Toggle>().Interactable = floor.Floor == nMarked;
            entry.Get<Toggle>().SetSilently(floor.Floor == nMarked);
        });
        // This takes the current floor, not the marked one, so the list doesn't move along with
        // the sweep.
        ScrollTo(list.Rect, Room.ArtifactRoomCurrentFloor);
    }

    /// <summary>Scrolls the next floor to the top, but only once, so that the player can then scroll freely.</summary>
    void ScrollTo(Rect list, int nFloor)
    {
        // Draw runs every second during a sweep. Without this check it would pull the list back
        // each time while the player is scrolling.
        if (m_nScrolledTo == nFloor)
            return;
        m_nScrolledTo = nFloor;
        // Floor 1 gives 0 and floor 4 gives 3 * 66 = 198. This needs one row per floor, in order
        // from 1, and a row template as high as c_flFloor says.
        list.Position = list.Position with { Y = (nFloor - 1) * c_flFloor };
    }

    void DrawNextFloor()
    {
        // There is no next floor once the hero has passed the top. The last floor then fills the
        // labels below, so they need no null checks, while the Info node is hidden.
        var next = Room.GetArtifactRoomFloor(Room.ArtifactRoomCurrentFloor);
        var floor = next ?? Floors[^1];
        Get<Node>(Floor("Info")).Active = next != null;
        GetLabel("ImageBackground/TextCurrentFloor").Text = next == null ? Text("A47_TXT_00009") : Text("A47_TXT_01002", next.Floor);
        var level = GetLabel(Floor("Info/InfoList/InfoLevel/TextValue"));
        (level.Text, level.Color) = (
            floor.RequiredHeroLevel.ToString(),
            MyHero.Level < floor.RequiredHeroLevel ? Color.Of(229, 115, 115) : Color.Of(255, 214, 80)
        );
        GetLabel(Floor("Info/InfoList/InfoBattlePower/TextValue")).Text = MyHero.BattlePower.ToString("#,##0");
        GetLabel(Floor("Info/InfoList/InfoRecommendBattlePower/TextValue")).Text = floor.RecommendBattlePower.ToString("#,##0");
        DrawReward(Get<Node>(Floor("Info/ButtonRewardItem")), "Image", floor.ItemReward?.Item);
        GetLabel(Floor("Info/ButtonRewardItem/TextName")).Text = floor.ItemReward?.Item?.Name ?? "";
        // A missing reward formats as an empty string, not as 0.
        GetLabel(Floor("Info/ButtonRewardItem/TextCount")).Text = $"{floor.ItemReward?.ItemCount:#,##0}";
        GetLabel(Floor("TextResetCount")).Text = Text("A47_TXT_00003", ResetsLeft);
        UI.DisplayButtonInteractable(Get<Button>(Floor("ButtonReset")), ResetsLeft > 0 && Room.ArtifactRoomCurrentFloor > 1);
        // A sweep covers the current floor up to the one below the best. With current 3 and best 8
        // that is 3 to 7; with both at 8 there is nothing to sweep.
        UI.DisplayButtonInteractable(Get<Button>(Floor("ButtonAuto")), Room.ArtifactRoomBestFloor > Room.ArtifactRoomCurrentFloor);
        UI.DisplayButtonInteractable(Get<Button>(Floor("ButtonChallenge")), next != null && MyHero.Level >= next.RequiredHeroLevel);
    }

    /// <summary>Some floors may have no reward.</summary>
    static void DrawReward(Node button, string strImage, CsItem? csItem)
    {
        // A floor without an item hides the button and stops here, because the image and the popup
        // below need the item.
        button.Active = csItem != null;
        if (csItem == null)
            return;
        UI.SetImage(button.Get(strImage), "GUI/Items/" + csItem.Image);
        Bind(button.Get<Button>(), () => Hub.OnEventOpenPopupItemInfo(csItem));
    }

    void DrawClimb(int nProgress)
    {
        var (nFrom, bClimbing) = (Room.ArtifactRoomCurrentFloor, IsClimbing);
        // During the sweep the progress floor is still being fought, so progress 5 means floor 4
        // was the last one won. Once the time has run out, the progress floor counts as won too.
        var nWon = bClimbing ? nProgress - 1 : nProgress;
        // The total below is shown under a single item, the first that a floor offers, so it
        // relies on the rewarding floors giving the same item. Starting at floor 3 with floor 6
        // won, it adds up the counts of floors 3 to 6; a floor without a reward adds 0.
        var item = Floors.Select(floor => floor.ItemReward?.Item).FirstOrDefault(item => item != null);
        GetLabel("ImageBackground/TextCurrentFloor").Text = Text("A47_TXT_00004");
        GetLabel(Climb("TextProgressCount")).Text = Text("A47_TXT_01003", nWon, Beaten);
        // The stored value is a moment on the Time.Real clock, not a duration. Once it has passed,
        // the difference is negative and is shown as zero.
        GetLabel(Climb("TextRemaningTime")).Text = Times.Clock(Math.Max(0, Room.ArtifactRoomSweepRemainingTime - Time.Real));
        DrawReward(Get<Node>(Climb("ButtonReward")), "ImageIcon", item);
        GetLabel(Climb("ButtonReward/TextName")).Text = Text(
            "A47_TXT_01005",
            item?.Name,
            Floors.Where(floor => nFrom <= floor.Floor && floor.Floor <= nWon).Sum(floor => floor.ItemReward?.ItemCount ?? 0)
        );
        // The price includes the floor in progress: with progress 5 and best floor 9 it is the sum
        // of SweepDia for floors 5 to 8.
        GetLabel(Climb("ButtonAcceleration/TextDia")).Text = Price.ToString("#,##0");
        UI.DisplayButtonInteractable(Get<Button>(Climb("ButtonAcceleration")), bClimbing);
        GetLabel(Climb("ButtonStop/Text")).Text = Text(bClimbing ? "A47_BTN_00005" : "A47_BTN_00007");
    }

    /// <summary>The gems needed to finish the sweep now.</summary>
    static int Price =>
        Floors
            .Where(floor => Room.ArtifactRoomSweepProgressFloor <= floor.Floor && floor.Floor <= Beaten)
            .Sum(floor => floor.SweepDia);

    static void OnClickAutoStop()
    {
        // This is checked at the click, not taken from the last draw, so a sweep that ended in
        // between is completed rather than stopped.
        if (IsClimbing)
            Dungeons.SendArtifactRoomSweepStop();
        else
            Dungeons.SendArtifactRoomSweepComplete();
    }

    /// <summary>
    /// Draw hears these three events as well; this handler just adds the message. An empty booty,
    /// as when nothing was won, shows none.
    /// </summary>
    [Hears("EventArtifactRoomSweepStop", "EventArtifactRoomSweepComplete", "EventArtifactRoomSweepAccelerate")]
    void OnTaken(ClientCommon.PDItemBooty[] aBooty)
    {
        if (aBooty.Length > 0)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A47_TXT_00012"));
    }
}
