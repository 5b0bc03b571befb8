namespace Mrvn;

// What is staged in dungeons: the entrance, the appearance of a boss, the end.
public abstract partial class CsSceneIngameDungeon
{
    void EndDirecting()
    {
        Time.Scale = 1;
        if (!Ingame.Directing)
            return;
        Ingame.Directing = false;
        ToUI.OnEventHideMainUI(false);
    }
}
