/*
 * Ties the common play theme to the proof of valour, adding nothing else.
 */
namespace Mrvn;

public class CsPlayThemeDungeonProofOfValor : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.ProofOfValor;
}
