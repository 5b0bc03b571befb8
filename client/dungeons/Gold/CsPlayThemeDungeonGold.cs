/*
 * Gives the shared theme the vault's kind and centre, and calls Begin at each step start.
 */
namespace Mrvn;

public class CsPlayThemeDungeonGold : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Gold;
    protected override Vector3 Centre => Data.GoldDungeon!.StartPosition;
    void OnEventGoldDungeonStepStart() => Begin();
}
