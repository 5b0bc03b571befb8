namespace Mrvn;

/// <summary>The way to the other nations.</summary>
public abstract class CsPopupNationTransmission : CsUIView
{
    public abstract void UpdatePopupNationTransmission(CsNpcInfo csNpcInfo);
}
