using ClientCommon;

namespace Mrvn;

// The dungeons for several.
public partial class CsPanelDungeon
{
    /// <summary>Who else was there.</summary>
    static CsDungeonPerson[] Company => [.. Data.ListHeroObjectInfo.Select(info => info.GetHeroBase()).Select(hero => new CsDungeonPerson(Text("INPUT_LEVEL_NAME", hero.Level, hero.Name), hero.Job.JobId))];

    void OnEventSoulCoveterClear(PDItemBooty[] aBooty) => Ended(new(true) { People = Company, Rewards = [.. aBooty.Select(CsDungeonReward.Of)] });
    void OnEventSoulCoveterFail() => Ended(new(false));
}
