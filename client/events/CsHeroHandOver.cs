using ClientCommon;

namespace Mrvn;

/// <summary>Makes the player's hero from the answer to its login, and gives it to every manager.</summary>
public static class CsHeroHandOver
{
    /// <summary>Whom others ask while they take their share. All others come in any order, so their names say it.</summary>
    static readonly Type[] s_aFirst = [typeof(CsMainQuestManager)];

    static readonly Func<CsManager>[] s_aManager =
    [
        .. from type in typeof(CsManager).Assembly.GetTypes()
           where type.IsSubclassOf(typeof(CsManager)) && !type.IsAbstract
           orderby !s_aFirst.Contains(type), Array.IndexOf(s_aFirst, type), type.Name
           select typeof(CsSingleton<>).MakeGenericType(type).GetMethod(nameof(CsSingleton<CsMainQuestManager>.GetInstance))!.CreateDelegate<Func<CsManager>>(),
    ];

    /// <param name="bEvent">Tells the views of all that the hero owns as of things just got.</param>
    public static CsMyHeroInfo Run(HeroLoginResponseBody login, bool bEvent)
    {
        CsNewHero.Begin(login.id);
        var hero = CsGameData.Instance.MyHeroInfo = new(login);
        CsIngameData.Instance.InitializePlayerAutoMode();
        CsIngameData.Instance.MyHeroDead = hero.Hp <= 0;        // whatever has become of the one before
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
