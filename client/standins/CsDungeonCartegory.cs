/*
 * Base for dungeon categories that can jump to an entry by index.
 */
namespace Mrvn;

public abstract class CsDungeonCartegory : CsPopupSub
{
    public abstract void ShortCutDungeonInfo(int nIndex);
}
