namespace Mrvn;

/// <summary>
/// All that the hero can do where it stands, and the work that it is at. The button and the gauge only draw what stands here; a new
/// thing to do is a new class and nothing else.
/// </summary>
public class CsOffers
{
    static readonly Type[] s_aType = [.. typeof(CsWork).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(CsWork)) && !type.IsAbstract)];

    readonly List<CsOffer> m_listOffer = [];
    CsWork? m_csWork;

    public static CsOffers Instance => CsSingleton<CsOffers>.GetInstance();

    /// <summary>What the button begins; null without one.</summary>
    public CsOffer? Offer { get; private set; }

    /// <summary>What the hero is at; null for nothing.</summary>
    public CsWork? Work => m_csWork is { IsRunning: true } ? m_csWork : null;

    /// <summary>The hero does what a quest is about, such as lighting a beacon: nothing else is told then.</summary>
    public static bool IsDeed => Instance.Work is CsOfferContinentObject;

    public event Delegate? EventOfferChanged;

    public CsOffers()
    {
        foreach (var type in s_aType)
            Add((CsWork)Activator.CreateInstance(type)!);
        m_listOffer.Sort((a, b) => a.Interaction.CompareTo(b.Interaction));
        CsGameEventToUI.Instance.EventSceneLoadComplete += _ => m_csWork = null;
    }

    void Add(CsWork work)
    {
        work.EventBegin += begun => m_csWork = begun;
        if (work is not CsOffer offer)
            return;
        m_listOffer.Add(offer);
        offer.EventChanged += OnEventChanged;
    }

    /// <summary>Another hero stands elsewhere.</summary>
    public void Init()
    {
        m_listOffer.ForEach(offer => offer.Forget());
        m_csWork = null;
        Show(null);
    }

    // The last one that came up is meant; when one goes, the first of the others.
    void OnEventChanged(CsOffer offer) => Show(offer.IsOn ? offer : m_listOffer.Find(other => other.IsOn));

    void Show(CsOffer? offer)
    {
        Offer = offer;
        EventOfferChanged?.Invoke();
    }

    /// <summary>The player has pressed the button.</summary>
    public void Accept()
    {
        if (Offer is { IsForRiders: false } && CsCartManager.Instance.IsMyHeroRidingCart)
            CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Error, CsConfiguration.Instance.GetString("PUBLIC_CART_INTERROR"));
        else
            Offer?.Accept();
    }
}
