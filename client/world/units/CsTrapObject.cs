/*
 * Places a dungeon trap from its record and switches its look between waiting, warning and
 * striking. Init must run first, since it stores the record that decides which kind of trap this
 * is. A fire trap is shown by toggling two child nodes, while another kind only gets an animator
 * trigger as its warning.
 */
namespace Mrvn;

/// <summary>A trap in a story dungeon. It gives a warning, strikes for a while, and waits again.</summary>
public class CsTrapObject : Component
{
    const string c_strFire = "Fire_Trap";

    CsStoryDungeonTrap? m_csStoryDungeonTrap;
    Animator? m_animator;

    public CsStoryDungeonTrap? StoryDungeonTrap => m_csStoryDungeonTrap;

    bool IsFire => m_csStoryDungeonTrap?.TemplateName == c_strFire;

    public void Init(CsStoryDungeonTrap csStoryDungeonTrap)
    {
        m_csStoryDungeonTrap = csStoryDungeonTrap;
        m_animator = Node.Find<Animator>();
        (Node.Position, Node.Angles) = (
            new(csStoryDungeonTrap.XPosition, csStoryDungeonTrap.YPosition, csStoryDungeonTrap.ZPosition),
            new(0, csStoryDungeonTrap.YRotation, 0)
        );
        (Node.Name, Node.LocalScale) = (csStoryDungeonTrap.TemplateName, new(csStoryDungeonTrap.TemplateScale));
        StartTrap(false);
    }

    public void ReadyTrap()
    {
        if (IsFire)
            Show(bReady: true, bFire: false);
        else if (m_animator != null)
            m_animator.Trigger("trap");
    }

    public void StartTrap(bool bStart)
    {
        // Other traps need nothing here, because the trigger sent by ReadyTrap is all they get.
        if (IsFire)
            Show(bReady: false, bFire: bStart);
    }

    public void Show(bool bReady, bool bFire) => (Node.Get("Trap/Ready").Active, Node.Get("Trap/Fire").Active) = (bReady, bFire);
}
