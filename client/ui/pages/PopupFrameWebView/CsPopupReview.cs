namespace Mrvn;

/// <summary>The popup for reviewing the game. It has no function, and nothing opens it.</summary>
public class CsPopupReview : CsUIView;
