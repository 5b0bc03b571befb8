namespace Mrvn;

/// <summary>Gifts for being here, each kind on a tab.</summary>
public class CsPopupSupport : MenuFrame;
