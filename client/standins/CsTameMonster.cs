namespace Mrvn;

/// <summary>A tamed monster. Heroes know how to ride it; it doesn't know yet how to carry and fight.</summary>
public class CsTameMonster : CsMoveUnit
{
    public Guid PlaceInstanceId { get; set; }

    public void Init(CsMonster csMonster, Guid guidTamerId) => CsIngameData.Instance.TameMonster = this;
    public void StartTaming() { }
    public void TameMonsterView(bool bView) { }
    public void TameEnd() => Node.Destroy();
    public void ChangeState(int nState) { }
    public bool Attack { get; private set; }
    public float GetCastRange() => 0;
    public void PlayBattle(Node? trTarget) { }
}
