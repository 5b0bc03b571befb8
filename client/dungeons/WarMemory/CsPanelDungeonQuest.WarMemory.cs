/*
 * Fills the dungeon panel during a war memory run with the hero's points and rank, the wave's
 * texts and the guide pop-ups. Dungeon events redraw the score or open a guide, and a tick each
 * second redraws it too. Points and the current wave are read from the dungeon manager on each
 * call, so nothing is cached here.
 */
using ClientCommon;

namespace Mrvn;

// The memory of a war: shows the hero's points and rank.
public partial class CsPanelDungeonQuest
{
    const int c_nAll = 1, c_nLeader = 2;

    static CsWarMemory Memory => Data.WarMemory!;

    /// <summary>
    /// Without a current wave both texts are empty. A leader wave has its own text when it is the
    /// last: with 5 waves in the list, wave 5 takes A121_TXT_00010 and wave 4 takes A121_TXT_00009.
    /// </summary>
    internal (string Title, string Text) WarMemoryTexts =>
        Dungeons.WarMemoryWave is not { } wave
            ? ("", "")
            : (
                Text("A121_TXT_00007", wave.WaveNo),
                wave.TargetType switch
                {
                    c_nAll => Text("A121_TXT_00008"),
                    c_nLeader => Text(wave.WaveNo == Memory.WarMemoryWaveList.Count ? "A121_TXT_00010" : "A121_TXT_00009"),
                    _ => "",
                });

    void OnEventWarMemoryEnter()
    {
        Get<Node>("PanelDungeon").Active = true;
        DrawWarMemory();
        // While the countdown still runs the guide waits for the wave start event. A hero who
        // arrives later gets it at once.
        if (Dungeons.MultiDungeonRemainingStartTime <= 0)
            GuideThroughWave();
    }

    void OnEventWarMemoryWaveStart() => GuideThroughWave();

    void GuideThroughWave()
    {
        if (Dungeons.WarMemoryWave is { } wave)
            OpenNpcDungeonGuide(wave.GuideTitle, wave.GuideContent, wave.GuideImageName);
    }

    void OnEventWarMemoryMonsterSummon() =>
        OpenNpcDungeonGuide(Memory.MonsterSummonGuideTitle, Memory.MonsterSummonGuideContent, Memory.TransformationGuideImageName);

    [Hears("EventWarMemoryTransformationObjectInteractionFinished", "EventHeroWarMemoryTransformationObjectInteractionFinished")]
    void OnTransformed() =>
        OpenNpcDungeonGuide(Memory.TransformationGuideTitle, Memory.TransformationGuideContent, Memory.TransformationGuideImageName);

    /// <summary>Heroes come and go.</summary>
    protected override void EverySecond()
    {
        base.EverySecond();
        // The ranking counts only heroes who are present, so it can change without any points
        // event.
        if (UI.DungeonInNow == EnDungeon.WarMemory)
            DrawWarMemory();
    }

    static bool IsHere(Guid guidHeroId) =>
        guidHeroId == MyHero.HeroId || Data.ListHeroObjectInfo.Exists(info => info.GetHeroBase().HeroId == guidHeroId);

    [Hears("EventWarMemoryWaveCompleted", "EventWarMemoryPointAcquisition", "EventHeroWarMemoryPointAcquisition")]
    void DrawWarMemory()
    {
        const string c_strPanel = "PanelDungeon/ImageBackground/";
        // Equal points are ordered by time: whoever reached the score first stands higher.
        CsDungeonManager.CsWarMemoryPointValue[] aPlace =
        [
            .. Dungeons
                .DicWarMemoryHeroPoint.Values.Where(value => IsHere(value.HeroId))
                .OrderByDescending(value => value.Point)
                .ThenBy(value => value.PointUpdatedTimeTicks),
        ];
        // A hero without an entry gives -1, which shows as 0 points and rank 0. Index 2 shows as
        // rank 3.
        var nMine = Array.FindIndex(aPlace, value => value.HeroId == MyHero.HeroId);
        GetLabel(c_strPanel + "ImageAcquirePoint/TextValue").Text = (aPlace.ElementAtOrDefault(nMine)?.Point ?? 0).ToString("#,##0");
        GetLabel(c_strPanel + "ImageDungeonValue2/Text").Text = Text("A121_TXT_00002");
        GetLabel(c_strPanel + "ImageDungeonValue2/TextValue").Text = (nMine + 1).ToString("#,##0");
    }
}
