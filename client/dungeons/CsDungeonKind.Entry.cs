namespace Mrvn;

// What the browser and the information page show: requirements, reasons for being closed, and rewards.
public abstract partial class CsDungeonKind
{
    public string Title => Row!.Name;

    /// <summary>The last part of its pictures' names: tab and position.</summary>
    public string Picture => $"{(int)Tab - 1100}_{Index}";

    /// <summary>The page that describes it.</summary>
    public virtual string Page => "PopupDungeonInfo";

    /// <summary>Its position among others of its kind.</summary>
    public virtual string Chapter => "";

    public virtual string Description => "";

    /// <summary>One line about it, for its card.</summary>
    public virtual string Info => "";

    /// <summary>How many entries the hero has left, and out of how many; null if they aren't counted.</summary>
    public virtual (int Left, int Most)? Plays => null;

    /// <summary>The remaining entries, as text for the card.</summary>
    public virtual string Count => Plays is var (nLeft, nMost) ? Text("INPUT_SLASH", nLeft, nMost) : "";

    public virtual int Stamina => 0;

    /// <summary>Its page shows the hero's stamina, and sells more. Where only time is limited, none is offered.</summary>
    public virtual bool ShowsStamina => true;

    /// <summary>An item that admits a hero who has no entries left.</summary>
    public virtual CsItem? Ticket => null;

    /// <summary>Its opening hours. Without any, it is always open.</summary>
    public virtual IEnumerable<IOpenHours> Hours => [];

    /// <summary>Difficulties or floors, in order.</summary>
    public virtual IReadOnlyList<CsDungeonStage> Stages => [];

    /// <summary>The initial selection on its page: the hardest stage available to the hero.</summary>
    public virtual int DefaultStage => Stages.LastOrDefault(stage => stage.Lock == null)?.Number ?? Stages.FirstOrDefault()?.Number ?? 1;

    /// <summary>The possible rewards.</summary>
    public virtual IEnumerable<CsDungeonReward> Rewards(int nStage) => [];

    /// <summary>It has been completed before, so it can be skipped.</summary>
    public virtual bool CanSweep(int nStage) => false;

    /// <summary>Another page that can be opened from its page: the button's caption and its action.</summary>
    public virtual (string Text, Action Open)? Besides => null;

    /// <summary>The best results; null if no points are counted.</summary>
    public virtual CsDungeonRecords? Records(int nStage) => null;

    /// <summary>The values of the page's lines, by name, such as "InfoLevel".</summary>
    public virtual IEnumerable<(string Line, string Value)> Lines(int nStage)
    {
        if (Row is IRequirement asked)
            yield return ("InfoLevel", asked.RequiredHeroLevel.ToString());
        if (Stamina > 0)
            yield return ("InfoStamina", Stamina.ToString("#,##0"));
        if (Plays is var (nLeft, nMost))
            yield return ("InfoCount", Text("A13_TITLE_00002", nLeft, nMost));
    }

    /// <summary>What the line "InfoCount" counts.</summary>
    public virtual string CountCaption => Text("A17_TXT_00007");

    /// <summary>How many heroes it is meant for, with a caption; null if it doesn't matter.</summary>
    public virtual (string Caption, string Heroes)? Company => null;

    protected (string, string) UpTo(int nMost) => (Text("PUBLIC_DUN_RECC"), Text("A162_TXT_00005", nMost));

    protected virtual IRequirement? Requirement => Row as IRequirement;

    /// <summary>Below this level, there is nothing for a hero to do here yet.</summary>
    public virtual int FirstLevel => Requirement?.RequiredHeroLevel ?? 0;

    /// <summary>Why the dungeon isn't available to this hero yet.</summary>
    public virtual string? Lock => Requirement is { } asked ? WhyLocked(asked) : null;

    /// <summary>Why a difficulty or floor isn't available to this hero yet.</summary>
    protected static string? NeedsLevel(int nLevel, string strKey = "A32_BTN_00003") =>
        MyHero.Level >= nLevel ? null : Text(strKey, nLevel);

    protected static string? WhyLocked(IRequirement asked)
    {
        const int c_nHeroLevel = 1;
        if (asked.RequiredConditionType == c_nHeroLevel)
            return MyHero.Level >= asked.RequiredHeroLevel ? null : Text("A17_BTN_00010", asked.RequiredHeroLevel);
        return CsMainQuestManager.Instance.MainQuest is not { } quest || quest.MainQuestNo >= asked.RequiredMainQuestNo ? null
            : Text("A43_BTN_00006", Data.GetMainQuest(asked.RequiredMainQuestNo)?.Title);
    }

    /// <summary>The current opening hours, or the next ones.</summary>
    IOpenHours? NextHours => Hours.FirstOrDefault(hours => hours.EndTime > SecondsToday) ?? Hours.FirstOrDefault();

    protected string NextHoursText => NextHours is { } hours ? TextOf(hours, "A110_TXT_00001") : "";

    /// <summary>What its page says about opening hours: all of them, or a text about them.</summary>
    public virtual IEnumerable<(string Text, bool IsNow)> HoursToShow =>
        Hours.Select(hours => (TextOf(hours, "A110_TXT_00002"), IsNow(hours)));

    /// <summary>A dungeon that never closes says so, because 00:00 to 00:00 would look closed.</summary>
    static string TextOf(IOpenHours hours, string strKey) => hours is { StartTime: 0, EndTime: 24 * 3600 }
        ? Text("A162_TXT_00002")
        : Text(
            strKey,
            [
                .. new[] { hours.StartTime, hours.EndTime }.SelectMany(nTime =>
                    new object[] { (nTime / 3600 % 24).ToString("00"), (nTime / 60 % 60).ToString("00") }
                ),
            ]
        );

    public bool IsOpenNow => !Hours.Any() || Hours.Any(IsNow);

    static bool IsNow(IOpenHours hours) => hours.StartTime <= SecondsToday && SecondsToday < hours.EndTime;

    static int SecondsToday => (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;

    /// <summary>
    /// If only the server knows whether it is open, asks the server and returns true. Until the response arrives, it counts as closed.
    /// </summary>
    public virtual bool AskWhetherOpen() => false;

    protected bool HasTicket => Ticket is { } ticket && MyHero.GetItemCount(ticket.ItemId) > 0;

    /// <summary>Whether the hero can enter now.</summary>
    public virtual bool CanEnter(int nStage) =>
        Lock == null
        && Stages.FirstOrDefault(stage => stage.Number == nStage) is not { Lock: not null }
        && IsOpenNow
        && (Plays is not ( <= 0, _) || HasTicket)
        && MyHero.Stamina >= Stamina;
}
