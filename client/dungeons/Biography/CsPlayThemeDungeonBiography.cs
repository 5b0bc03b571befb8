/*
 * Ties this play theme to biography runs and overrides nothing else.
 */
namespace Mrvn;

public class CsPlayThemeDungeonBiography : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Biography;
}
