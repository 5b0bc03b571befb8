namespace Mrvn;

/// <summary>Heroes who were matched for a dungeon, the player's hero first.</summary>
public class CsMatchingManagement : CsPartyStage
{
    protected override void InitializeUI()
    {
        base.InitializeUI();
        BindLookup("ButtonInfo");
    }

    protected override void Draw() =>
        DrawCompanions(
            Data.ListHeroObjectInfo.Select(info => info.GetHeroBase())
                .Prepend(MyHero)
                .Select(hero => new Companion(hero.HeroId, hero.Name, hero.Job, hero.Level, NationId: hero.Nation?.NationId))
        );

    /// <summary>No event reports heroes who come or go.</summary>
    protected override void EverySecond() => Redraw();
}
