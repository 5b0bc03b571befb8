namespace Mrvn;

/// <summary>A panel or popup of the intro. Its buttons hand over to the controller.</summary>
public abstract class CsIntroView : CsUIView
{
    /// <summary>Set as soon as the view has been made.</summary>
    internal CsSceneIntro m_intro;

    protected override void OnFinalize() => m_intro = null!;
}
