/*
 * Lists the work that is available to the hero and carries it out through the game's own automatic
 * play. Errands returns names with a function to run; DoFavour, TakeTrial and Work each hand
 * GoesOnUntil a goal, a limit and a step that gets things moving again when the hero stands idle.
 * AnswerQuestion and AnswerTalk deal with the dialogs that come up on the way. They share _favour
 * with DoFavour, so that the right favour is picked in a conversation.
 */
using Mrvn;
using Tests.Managers;

namespace Tests.Evenings;

// Work for others: favours that people ask for, and everything that the list of today's tasks leads to.
public sealed partial class EveningsTests
{
    /// <summary>The quest that the hero then does automatically, by the task on the list.</summary>
    static readonly Dictionary<EnTodayTaskType, EnQuestType> s_work = new()
    {
        [EnTodayTaskType.FishingQuest] = EnQuestType.Fishing,
        [EnTodayTaskType.MysteryBoxQuest] = EnQuestType.MysteryBox,
        [EnTodayTaskType.SecretLetterQuest] = EnQuestType.SecretLetter,
        [EnTodayTaskType.DimensionRaidQuest] = EnQuestType.DimensionRaid,
        [EnTodayTaskType.HolyWarQuest] = EnQuestType.HolyWar,
        [EnTodayTaskType.SupplySupportQuest] = EnQuestType.SupplySupport,
        [EnTodayTaskType.ThreatOfFarmQuest] = EnQuestType.ThreatOfFarm,
        [EnTodayTaskType.CreatureFarm] = EnQuestType.CreatureFarm,
        [EnTodayTaskType.TrueHero] = EnQuestType.TrueHero,
        [EnTodayTaskType.WeeklyQuest] = EnQuestType.WeeklyQuest,
        [EnTodayTaskType.GuildMissionQuest] = EnQuestType.GuildMission,
    };

    static CsFishingQuestManager Fish => CsFishingQuestManager.Instance;
    static CsJobChangeManager Calling => CsJobChangeManager.Instance;
    static CsSubQuestManager Favours => CsSubQuestManager.Instance;

    /// <summary>
    /// The list is lazy, so each condition is checked when the caller gets to it, after any earlier
    /// errand it has run. Favours come first, then the trial, then the tasks of the day.
    /// </summary>
    IEnumerable<(string Name, Func<bool> Go)> Errands()
    {
        // Favours that were already accepted come before new ones, so that they get finished.
        if (
            Favours.GetAcceptionSubQuestList().Select(held => held.SubQuest).Concat(Favours.GetAcceptableSubQuestList()).FirstOrDefault() is
            { } favour
        )
            yield return ("Favour", () => DoFavour(favour.QuestId));
        if (Calling.AcceptedQuest != null || Calling.OfferedQuest != null)
            yield return ("Trial", TakeTrial);
        // The check against s_work has to come first, because the lookup in the loop would throw
        // for a task that isn't listed there.
        foreach (
            var task in CsGameData
                .Instance.TodayTaskList.Select(row => new DayTask(row))
                .Where(task => s_work.ContainsKey(task.Row.TodayTaskType) && task is { IsOpen: true, WantsGuild: false })
        )
            if (CsQuestKinds.Instance.Get(s_work[task.Row.TodayTaskType]).WhyNot == null)
                yield return (task.Row.TodayTaskType.ToString(), () => Work(task.Row));
    }

    /// <summary>
    /// If the dialog panel isn't found, the comparison of null with false is false, so the hero
    /// doesn't count as free.
    /// </summary>
    static bool IsFree =>
        Player.IsStateIdle
        && !CsIngameData.Instance.Directing
        && Scenes.FindNode("Canvas2/PanelDialog")?.Get<CsPanelDialog>().IsDialogShowing == false;

    /// <summary>The title of the favour that the hero is doing.</summary>
    string _favour = "";

    bool DoFavour(int id)
    {
        // Set before the work starts, because AnswerTalk looks for this title among the choices,
        // and emptied again afterwards.
        _favour = _client.Do(() => CsGameData.Instance.GetSubQuest(id)!.Title);
        var isDone = GoesOnUntil(() => Favours.GetHeroSubQuest(id)?.EnStatus == EnSubQuestStatus.Completion, 8, () =>
        {
            // Automatic play is started again whenever it has stopped. A favour that the hero
            // doesn't hold yet has to be started as an acceptable one.
            if (!Favours.Auto && IsFree)
                CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, id, bAcceptableSubQuest: Favours.GetHeroSubQuest(id) == null);
        });
        _favour = "";
        return isDone;
    }

    /// <summary>One of the three trials for changing to another class.</summary>
    bool TakeTrial()
    {
        // The number of the trial to be completed. With none so far it is 0 + 1 = 1, after a
        // completed first one it is 2, and with the second under way it stays 2.
        var no = _client.Do(() =>
            (Calling.HeroJobChangeQuest?.QuestNo ?? 0)
            + (Calling.JobChangeState is EnJobChangeQuestStaus.None or EnJobChangeQuestStaus.Completed ? 1 : 0)
        );
        // The number has to match as well, because the state may still be Completed from the
        // previous trial at the start.
        return GoesOnUntil(
            () => Calling.JobChangeState == EnJobChangeQuestStaus.Completed && Calling.HeroJobChangeQuest?.QuestNo == no,
            10,
            () =>
        {
            if (!Calling.Auto && IsFree)
                CsQuestKinds.Instance.Get(EnQuestType.JobChange).Start(0);
        });
    }

    bool Work(CsTodayTask task)
    {
        // The progress is noted beforehand, since a task may be done several times a day. A task
        // without an entry starts at 0.
        var (kind, before) = _client.Do(() =>
            (CsQuestKinds.Instance.Get(s_work[task.TodayTaskType]), Me.GetHeroTodayTask(task.TaskId)?.ProgressCount ?? 0)
        );
        // Progress alone isn't enough: the quest must have stopped running and the bait must be
        // used up, or the next errand would begin in the middle of this one.
        return GoesOnUntil(() => Me.GetHeroTodayTask(task.TaskId)?.ProgressCount > before && !kind.Running.Any() && !IsFishing, 12, () =>
        {
            // One action per call, and the order counts. An open choice of nations blocks the
            // rest, so it is answered first; the weekly round must be accepted and the fishing
            // spot reached before their own steps apply. Otherwise automatic play is started.
            if (CsUIManager.Instance.Get<CsPopupNationTransmission>() is var border && border != null)
                App.Current.Input.Tap(border.Node.Get("ImageBackground/NationTransmissionList").Children.First(button => button.Active));
            else if (CsWeeklyQuestManager.Instance.AcceptedRound == null && task.TodayTaskType == EnTodayTaskType.WeeklyQuest)
                CsWeeklyQuestManager.Instance.SendWeeklyQuestRoundAccept();
            else if (task.TodayTaskType == EnTodayTaskType.FishingQuest && Fish.FinshingBoxNo != 0)
                CastOut();
            else if (!kind.Auto && IsFree)
                CsGameEventUIToUI.Instance.OnEventAutoQuestStart(kind.AutoState, 0);
        });
    }

    /// <summary>The next bait is used automatically, as long as there is any.</summary>
    static bool IsFishing =>
        Fish.Fishing || Fish.BaitItemId != 0 || Fish.FinshingBoxNo != 0 && Fish is { IsBaitAllowed: true, BestBait: not 0 };

    /// <summary>
    /// Takes two calls: one uses the bait, and a later one casts the line when the hero stands
    /// idle.
    /// </summary>
    static void CastOut()
    {
        if (Fish.BaitItemId == 0 && Me.GetInventorySlotByItemId(Fish.BestBait) is { } bait)
            Commands.SendItemUse(bait.Index, 1);
        else if (!Fish.Fishing && Player.IsStateIdle)
            Fish.HeroFishingStart();
    }

    /// <summary>Says yes to everything, except that the hero keeps the first good find and fishes at home.</summary>
    void AnswerQuestion()
    {
        // No is the answer when bait is in use or when a box or letter above grade 1 has been
        // picked, because a yes would give up the find.
        var isNo =
            Fish.BaitItemId != 0
            || CsMysteryBoxQuestManager.Instance.PickedBoxGrade > 1
            || CsSecretLetterQuestManager.Instance.PickedLetterGrade > 1;
        var buttons = Scenes.GetNode("PanelModal/CommonModal/Buttons");
        // A question with a single button has no active Button2, so Button1 is tapped even for a
        // no.
        App.Current.Input.Tap(isNo && buttons.Get("Button2").Active ? buttons.Get("Button2") : buttons.Get("Button1"));
    }

    /// <summary>If somebody asks for several favours, they are done one after another.</summary>
    void AnswerTalk()
    {
        var choices = Scenes
            .FindNode("Canvas2/PanelDialog/Frame")
            ?.Children.Where(part => part.ActiveInTree && part.Name is "Button0" or "Button1" or "Button2")
            .ToArray()
            ?? [];
        // The choice that names the current favour wins. If none does, the first is taken, and a
        // talk without choices is left to AutoPlayTests.
        if (choices.Length > 0)
            App.Current.Input.Tap(
                Array.Find(choices, choice => _favour != "" && choice.Get<Label>("Text").Text.Contains(_favour)) ?? choices[0]
            );
        else
            AutoPlayTests.AnswerTalks();
    }
}
