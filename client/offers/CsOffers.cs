namespace Mrvn;

/// <summary>
/// Everything the hero can do on the spot, and what it is currently doing. The button and the gauge only draw this state. To add an action,
/// just add a class.
/// </summary>
public class CsOffers
{
    static readonly Type[] s_aType =
    [
        .. typeof(CsWork).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(CsWork)) && !type.IsAbstract),
    ];

    const float c_flClearlyNearer = 0.3f;

    readonly List<CsOffer> m_listOffer = [];
    CsWork? m_csWork;
    float m_flBegun;

    public static CsOffers Instance => CsSingleton<CsOffers>.GetInstance();

    /// <summary>What the button starts, or null.</summary>
    public CsOffer? Offer { get; private set; }

    /// <summary>What the hero is currently doing, or null.</summary>
    public CsWork? Work => m_csWork is { IsRunning: true } ? m_csWork : null;

    /// <summary>The hero is performing a quest action such as lighting a beacon; what he has found is offered afterwards.</summary>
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
        work.EventBegin += begun => (m_csWork, m_flBegun) = (begun, Time.Real);
        if (work is not CsOffer offer)
            return;
        m_listOffer.Add(offer);
        offer.EventChanged += OnEventChanged;
    }

    /// <summary>Another hero has logged in.</summary>
    public void Init()
    {
        m_listOffer.ForEach(offer => offer.Forget());
        m_csWork = null;
        Show(null);
    }

    /// <summary>
    /// A hero who stands among people and things means the nearest, or what a quest is about. Called each frame, because he may still be
    /// walking.
    /// </summary>
    public void Update()
    {
        var hero = CsGameData.Instance.MyHeroTransform;
        if (Offer?.Place is not { } vtShown || hero == null)
            return;
        foreach (var other in m_listOffer)
            if (
                other != Offer
                && other is { IsOn: true, Place: { } vtOther }
                && Vector3.Distance(hero.Position, vtOther) + other.Handicap
                    < Vector3.Distance(hero.Position, vtShown) + Offer.Handicap - c_flClearlyNearer
            )
            {
                Show(other);
                return;
            }
    }

    // The button shows the latest offer; when that ends, the first of the remaining ones.
    void OnEventChanged(CsOffer offer) => Show(offer.IsOn ? offer : m_listOffer.Find(other => other.IsOn));

    void Show(CsOffer? offer)
    {
        Offer = offer;
        EventOfferChanged?.Invoke();
    }

    /// <summary>
    /// The player has pressed the button. If he impatiently goes on pressing, this doesn't interrupt what he has started, although the
    /// button may already offer something else, such as talking to somebody nearby.
    /// </summary>
    public void Accept()
    {
        if (Work is CsOffer && App.Current.Input.PressesSince <= m_flBegun)
            return;
        if (Offer is { IsForRiders: true } || !RefusesRider())
            Offer?.Accept();
    }

    /// <summary>Most things can't be done from a cart. If the hero rides one, this tells the player so and returns true.</summary>
    public static bool RefusesRider()
    {
        if (!CsCartManager.Instance.IsMyHeroRidingCart)
            return false;
        CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Error, CsConfiguration.Instance.GetString("PUBLIC_CART_INTERROR"));
        return true;
    }
}
