namespace Mrvn;

// What the browser and the information page show: what the dungeon asks for, why it is closed, what it brings.
public abstract partial class CsDungeonKind
{
    public string Title => Row!.Name;

    /// <summary>The end of the names of its pictures: tab and place.</summary>
    public string Picture => $"{(int)Tab - 1100}_{Index}";

    /// <summary>The page that tells about it.</summary>
    public virtual string Page => "PopupDungeonInfo";

    /// <summary>Where it stands among others of its kind.</summary>
    public virtual string Chapter => "";

    public virtual string Description => "";

    /// <summary>One line about it on its card.</summary>
    public virtual string Info => "";

    /// <summary>How often the hero may still go in, of how often; null where nobody counts.</summary>
    public virtual (int Left, int Most)? Plays => null;

    /// <summary>What is left of it on the card.</summary>
    public virtual string Count => Plays is var (nLeft, nMost) ? Text("INPUT_SLASH", nLeft, nMost) : "";

    public virtual int Stamina => 0;

    /// <summary>Its page shows how much the hero has, and sells more. Where only time counts nobody is led to buy any.</summary>
    public virtual bool ShowsStamina => true;

    /// <summary>Lets a hero in who has no entry left.</summary>
    public virtual CsItem? Ticket => null;

    /// <summary>When it is open; always, if it has no hours.</summary>
    public virtual IEnumerable<IOpenHours> Hours => [];

    /// <summary>Difficulties or floors, in their order.</summary>
    public virtual IReadOnlyList<CsDungeonStage> Stages => [];

    /// <summary>What is chosen when the page opens: the hardest that the hero may try.</summary>
    public virtual int DefaultStage => Stages.LastOrDefault(stage => stage.Lock == null)?.Number ?? Stages.FirstOrDefault()?.Number ?? 1;

    /// <summary>What the hero can win.</summary>
    public virtual IEnumerable<CsDungeonReward> Rewards(int nStage) => [];

    /// <summary>It has been won before, so it can be skipped.</summary>
    public virtual bool CanSweep(int nStage) => false;

    /// <summary>Something else that its page leads to: the button's word and what it does.</summary>
    public virtual (string Text, Action Open)? Besides => null;

    /// <summary>The best who were there; null where nobody counts points.</summary>
    public virtual CsDungeonRecords? Records(int nStage) => null;

    /// <summary>Values of the page's lines by their names, such as "InfoLevel".</summary>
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

    /// <summary>How many heroes it is for, and what that number says; null where nobody asks.</summary>
    public virtual (string Caption, string Heroes)? Company => null;

    protected (string, string) UpTo(int nMost) => (Text("PUBLIC_DUN_RECC"), Text("A162_TXT_00005", nMost));

    protected virtual IRequirement? Requirement => Row as IRequirement;

    /// <summary>Who is younger has nothing to do there yet, and plays the story.</summary>
    public virtual int FirstLevel => Requirement?.RequiredHeroLevel ?? 0;

    /// <summary>Why the dungeon is not for this hero yet.</summary>
    public virtual string? Lock => Requirement is { } asked ? WhyLocked(asked) : null;

    /// <summary>Why a difficulty or floor is not for this hero yet.</summary>
    protected static string? NeedsLevel(int nLevel, string strKey = "A32_BTN_00003") => MyHero.Level >= nLevel ? null : Text(strKey, nLevel);

    /// <summary>Why none of the difficulties is for a hero of this level, by the levels at which they begin.</summary>
    protected static string WhyNoneFits(IEnumerable<int> firstLevels) =>
        firstLevels.Order().Select(nLevel => NeedsLevel(nLevel, "A17_BTN_00010")).OfType<string>().FirstOrDefault() ?? Text("A17_BTN_00011");

    protected static string? WhyLocked(IRequirement asked)
    {
        const int c_nHeroLevel = 1;
        if (asked.RequiredConditionType == c_nHeroLevel)
            return MyHero.Level >= asked.RequiredHeroLevel ? null : Text("A17_BTN_00010", asked.RequiredHeroLevel);
        return CsMainQuestManager.Instance.MainQuest is not { } quest || quest.MainQuestNo > asked.RequiredMainQuestNo ? null
            : Text("A43_BTN_00006", Data.GetMainQuest(asked.RequiredMainQuestNo)?.Title);
    }

    /// <summary>The hours in which it is open now, or that come next.</summary>
    public IOpenHours? NextHours => Hours.OrderBy(hours => hours.EndTime <= SecondsToday).ThenBy(hours => hours.StartTime).FirstOrDefault();

    protected string NextHoursText => NextHours is { } hours ? TextOf(hours, "A110_TXT_00001") : "";

    /// <summary>What its page says about when it is open: all its hours, or a word about them.</summary>
    public virtual IEnumerable<(string Text, bool IsNow)> HoursToShow => Hours.Select(hours => (TextOf(hours, "A110_TXT_00002"), IsNow(hours)));

    /// <summary>A day ends at 24:00: what is open from 00:00 to 00:00 would seem closed.</summary>
    static string TextOf(IOpenHours hours, string strKey) =>
        Text(strKey, [.. new[] { hours.StartTime, hours.EndTime }.SelectMany(nTime => new object[] { (nTime / 3600).ToString("00"), (nTime / 60 % 60).ToString("00") })]);

    public bool IsOpenNow => !Hours.Any() || Hours.Any(IsNow);

    static bool IsNow(IOpenHours hours) => hours.StartTime <= SecondsToday && SecondsToday < hours.EndTime;

    static int SecondsToday => (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;

    /// <summary>Where only the server knows whether it is open, asks it and says true: until the answer is there, it is closed.</summary>
    public virtual bool AskWhetherOpen() => false;

    /// <summary>What keeps the hero from going in now; null for nothing.</summary>
    public virtual string? WhyNot(int nStage) =>
        Lock ?? Stages.FirstOrDefault(stage => stage.Number == nStage)?.Lock
        ?? (!IsOpenNow ? Text("PUBLIC_ERROR_TIME")
            : Plays is var (nLeft, _) && nLeft <= 0 && (Ticket == null || MyHero.GetItemCount(Ticket.ItemId) == 0) ? Text("UI_DUNGEON_COUNT")
            : MyHero.Stamina < Stamina ? Text("UI_DUNGEON_STAMINA")
            : null);
}
