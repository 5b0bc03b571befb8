namespace Mrvn;

// What is chosen on a list and shown on the page beside it. Both read it here, so they always agree; who chooses writes the id and
// raises the event. Without a choice, or when the thing is gone, the first one counts from then on.
public partial class CsUIData
{
    public CsMail? ChosenMail => Choose(ref m_guidMailId, MyHero.GetMail, MyHero.MailList, mail => mail.Id);

    /// <summary>A worn piece, unless the player has chosen another one.</summary>
    public CsHeroMainGear? ChosenMainGear => Choose(ref m_guidMainGearId, MyHero.GetHeroMainGear, MyHero.HeroMainGearEquippedList.OfType<CsHeroMainGear>(), gear => gear.Id);

    static T? Choose<T>(ref Guid guidChosen, Func<Guid, T?> find, IEnumerable<T> things, Func<T, Guid> idOf) where T : class
    {
        if (find(guidChosen) is { } chosen)
            return chosen;
        var first = things.FirstOrDefault();
        guidChosen = first == null ? default : idOf(first);
        return first;
    }
}
