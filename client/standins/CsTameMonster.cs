namespace Mrvn;

public class CsTameMonster : CsMoveUnit
{
    public void Init(CsMonster csMonster, Guid guidTamerId) => CsIngameData.Instance.TameMonster = this;
    public void ChangeState(int nState) { }
    public bool Attack { get; private set; }
    public float GetCastRange() => 0;
    public void PlayBattle(Node? trTarget) { }
}
