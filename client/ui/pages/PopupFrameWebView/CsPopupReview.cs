namespace Mrvn;

/// <summary>The window for a word about the game. It asks nothing, and nobody opens it.</summary>
public class CsPopupReview : CsUIView;
