/*
 * Answers questions about a hero from m_csHeroBase, with defaults such as 0 or null while there is
 * none. Setting Level, MaxHp or Hp goes through Change, which writes the value and then calls
 * OnStateChanged. That refreshes the selection panel if this hero is the current target.
 */
namespace Mrvn;

/// <summary>A hero other than the player's. Everything known about it comes from the server.</summary>
public abstract class CsToldHero : CsHero, IHeroObjectInfo
{
    public override Guid HeroId => m_csHeroBase?.HeroId ?? default;
    public override CsJob? Job => m_csHeroBase?.Job;
    public override int NationId => m_csHeroBase == null ? 0 : base.NationId;
    public override int Rank => m_csHeroBase?.RankNo ?? 0;
    public override string? Name => m_csHeroBase?.Name;
    public override int Level { get => m_csHeroBase?.Level ?? 0; set => Change(hero => hero.Level = value); }
    public override int MaxHp { get => m_csHeroBase?.MaxHp ?? 0; set => Change(hero => hero.MaxHp = value); }
    public override int Hp { get => m_csHeroBase?.Hp ?? 0; set => Change(hero => hero.Hp = value); }

    public Guid GetHeroId() => HeroId;
    public CsHeroBase GetHeroBase() => m_csHeroBase!;
    public Node GetTransform() => Node;

    protected bool IsTarget => CsIngameData.Instance.TargetTransform == Node;

    void Change(Action<CsHeroBase> change)
    {
        if (m_csHeroBase != null)
            change(m_csHeroBase);
        // Runs even if there is no hero base or the value is the same as before.
        OnStateChanged();
    }

    public override void OnStateChanged()
    {
        if (IsTarget)
            CsGameEventToUI.Instance.OnEventSelectInfoUpdate();
    }
}
