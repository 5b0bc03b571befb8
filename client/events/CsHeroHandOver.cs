using ClientCommon;

namespace Mrvn;

/// <summary>Creates the player's hero from the login response, and passes the response to every manager.</summary>
public static class CsHeroHandOver
{
    /// <summary>Managers that others query during their own login. The rest have no required order, so they are sorted by name.</summary>
    static readonly Type[] s_aFirst = [typeof(CsMainQuestManager)];

    static readonly Func<CsManager>[] s_aManager =
    [
        .. from type in typeof(CsManager).Assembly.GetTypes()
           where type.IsSubclassOf(typeof(CsManager)) && !type.IsAbstract
           orderby !s_aFirst.Contains(type), Array.IndexOf(s_aFirst, type), type.Name
           select typeof(CsSingleton<>)
               .MakeGenericType(type)
               .GetMethod(nameof(CsSingleton<CsMainQuestManager>.GetInstance))!
               .CreateDelegate<Func<CsManager>>(),
    ];

    /// <param name="bEvent">Reports everything the hero owns to the views as if it had just been acquired.</param>
    public static CsMyHeroInfo Run(HeroLoginResponseBody login, bool bEvent)
    {
        CsNewHero.Begin(login.id);
        var hero = CsGameData.Instance.MyHeroInfo = new(login);
        CsIngameData.Instance.InitializePlayerAutoMode();
        CsIngameData.Instance.MyHeroDead = hero.Hp <= 0; // regardless of the previous hero
        CsSharingEventManager.Instance.RequestFirebaseDynamicLinkReward();
        CsSharingEventManager.Instance.RequestFirebaseDynamicLinkReceive();
        hero.AddBelongings(login, bEvent);
        foreach (var manager in s_aManager)
            manager().Login(login);
        CsOffers.Instance.Init();
        hero.UpdateBattlePower(true);
        return hero;
    }
}
