using Engine.Window;
using Mrvn;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>Presses what a hero is offered, and notes what leads nowhere.</summary>
public abstract class OfferTest : QuestRoad
{
    protected const string Talk = "PanelDialog/Frame";

    readonly List<string> _told = [], _refused = [];

    protected List<string> Faults { get; } = [];

    protected void AssertNoFaults()
    {
        Assert.True(Faults.Count == 0, string.Join("\n", Faults));
        AssertNoErrors();
    }

    /// <summary>Hears what the client tells the player.</summary>
    protected void Listen() => Me.Do(() =>
    {
        CsGameEventUIToUI.Instance.EventToastMessage += (kind, text) => (kind == EnToastType.Error ? _refused : _told).Add(text);
        CsErrorMessageManager.Instance.EventAlert += _refused.Add;
    });

    /// <summary>Presses something, and notes if nothing happens or the hero may not.</summary>
    protected bool Press(string what, Action press)
    {
        var before = Ask(Look);
        _told.Clear();
        _refused.Clear();
        Me.Do(press);
        for (var i = 0; i < 60 + 2 * Burst && Ask(Look) == before && _told.Count + _refused.Count == 0; i++) Steps(1);
        var isAnswered = Ask(Look) != before || _told.Count > 0;
        Settle(5);
        if (_refused.Count > 0 || !isAnswered) Faults.Add($"{what}: {string.Join(' ', _refused.DefaultIfEmpty("nothing happens"))}");
        for (var i = 0; i < 30 && Me.Shown(Talk) && !Me.Shown(Talk + "/ButtonCancel") && !Me.Shown(Talk + "/ButtonAccept"); i++)
        {
            Me.Do(() => Hit(Key.Escape)); // through the lines of a talk
            Steps(2);
        }
        return isAnswered;
    }

    /// <summary>What the player sees of a press: words, a page, a question, a quest, or what the hero does.</summary>
    protected static string Look() => !CsIngameData.Instance.ActiveScene ? "" : string.Join('\n',
    [
        $"{Player.State} {Player.TransformationState} {Player.Target?.Name} {CsIngameData.Instance.AutoBattleMode}",
        $"{CsDungeonManager.Instance.Auto} {EscapeKey.Opened} {CsPanelModal.IsAsking}",
        .. Scenes.GetNode("MainUI/Canvas2").FindAll<Label>(hidden: false).Where(label => !label.Node.Path.Contains("Toast"))
            .Select(label => label.Whole ?? label.Text),
        .. CsQuestKinds.Instance.All.SelectMany(kind => kind.Running.Select(quest => quest.Title + quest.Target)),
    ]);

    /// <summary>Ends what the last press has begun.</summary>
    protected bool IsFree()
    {
        if (!CsIngameData.Instance.ActiveScene) return false;
        CsQuestKinds.Instance.All.Find(kind => kind.Auto)?.Stop(this);
        Player.SetAutoPlay(null);
        var (isTalk, isDone) = (Scenes.FindNode(Talk) != null, Scenes.FindNode(Talk + "/ButtonCancel") == null);
        if (Scenes.FindNode("PanelSkill/ButtonCartGetOff") is { } off) App.Current.Input.Tap(off);
        else if (isTalk || EscapeKey.HasWork || CsPanelModal.IsAsking) Hit(isTalk && isDone ? Key.Space : Key.Escape);
        else return Player.IsStateIdle && Scenes.FindNode("PanelSkill/ButtonSkill0") is { } attack && Ui.CanBePressed(attack);
        return false;
    }

    protected static void Hit(Key key)
    {
        App.Current.Input.LookUp();
        App.Current.Input.KeyDown(key);
        App.Current.Input.KeyUp(key);
    }
}
