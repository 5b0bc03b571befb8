/*
 * Draws the nation's offices and lets a hero with the authority fill a vacant one. Clicking such
 * an office stores its id, clears the previous search and opens a window. A search is sent to the
 * server, OnEventHeroSearch stores what it found, and UpdatePopupAppoint, called from the page's
 * Draw, shows the result and the chosen hero. OnClickAppoint makes the last checks and sends the
 * appointment, and the window closes when OnEventNationNoblesseAppoint runs.
 */
namespace Mrvn;

// National offices. The holders of some of them can appoint others, by searching for a hero.
public partial class CsPopupNationInfo
{
    Template m_goSearchHero;
    int m_nNoblesseId;
    /// <summary>
    /// The name last sent, not the one in the text field, so the message about an empty result
    /// names what was really searched for.
    /// </summary>
    string m_strSearchHero = "";
    /// <summary>
    /// The default Guid means that no hero is chosen.
    /// </summary>
    Guid m_guidSelectHeroId;

    /// <summary>Null until a search has been made.</summary>
    List<CsSearchHero>? m_listSearchHero;

    Node AppointWindow => Get<Node>("PopupNoblessAppoint/ImageBackground");

    void UpdateNationNoblessList()
    {
        var own = MyHero.GetMyNationNoblesseInstance(MyHero.HeroId)?.NationNoblesse;
        // Runs until no row with the next number exists. The assignment inside the condition is
        // intended: it hides surplus rows and draws the others, so 8 rows for 6 offices leave rows
        // 6 and 7 hidden.
        for (var i = 0; Node.Find("NationNoblessList/ButtonNationNobless" + i) is { } row; i++)
            if (row.Active = i < Data.NationNoblesseList.Count)
                DrawOffice(row, Data.NationNoblesseList[i], own);
    }

    void DrawOffice(Node row, CsNationNoblesse office, CsNationNoblesse? own)
    {
        var holder = MyHero.GetNationNoblesseInstance(office.NoblesseId);
        // A vacant office can still have an instance, with an empty hero id.
        var bHeld = holder != null && holder.HeroId != default;
        GetLabel(row, "TextNoblessName").Text = office.Name;
        var label = GetLabel(row, "TextHeroName");
        (label.Text, label.Color) = (bHeld ? holder!.HeroName : Text("A61_TXT_00016"), bHeld ? Color.White : UI.ColorGray);
        // Needs an instance, which the click passes on as not null, and an own office with
        // authority over this one.
        row.Get<Button>().Interactable =
            holder != null
            && own?.NationNoblesseAppointmentAuthorityList.Exists(authority => authority.TargetNoblesseId == office.NoblesseId) == true;
        Bind(row.Get<Button>(), () => OnClickOpenPopupAppoint(holder!));
    }

    /// <summary>An office holder can be viewed and dismissed; a vacant office can be filled.</summary>
    void OnClickOpenPopupAppoint(CsNationNoblesseInstance holder)
    {
        if (holder.HeroId != default)
        {
            Hub.OnEventOpenNationNoblesseReference(holder);
            return;
        }
        (m_nNoblesseId, m_guidSelectHeroId, m_listSearchHero) = (holder.NoblesseId, default, null);
        // The field keeps its text while the window is hidden, so the last name has to be removed.
        AppointWindow.Get<TextField>("InputFieldHeroName").Text = "";
        Open("PopupNoblessAppoint");
        Redraw();
    }

    void InitializePopupAppoint()
    {
        BindWindow("PopupNoblessAppoint");
        GetLabel(AppointWindow, "InputFieldHeroName/Placeholder").Text = Text("A01_TXT_00014");
        Bind(AppointWindow.Get<Button>("ButtonSearch"), () =>
            OnClickSearchHeroName(AppointWindow.Get<TextField>("InputFieldHeroName").Text.Trim())
        );
        // Enter goes through the button, so both ways read and trim the name alike.
        AppointWindow.Get<TextField>("InputFieldHeroName").Submitted.Set(_ => AppointWindow.Get<Button>("ButtonSearch").Click());
        Bind("PopupNoblessAppoint/ImageBackground/ButtonAppoint", "A61_BTN_00002", OnClickAppoint);
    }

    void OnClickSearchHeroName(string strName)
    {
        // The name arrives trimmed, so a single letter between spaces is refused as well.
        if (strName.Length <= 1)
            Hub.OnEventToastMessage(EnToastType.Error, Text("A61_TXT_00018"));
        else if (CsCommandEventManager.Instance.SendHeroSearch(strName))
            m_strSearchHero = strName;
    }

    /// <summary>
    /// The chosen hero may be missing from the new list, so the choice is dropped along with the
    /// old result.
    /// </summary>
    void OnEventHeroSearch(List<CsSearchHero> list)
    {
        (m_listSearchHero, m_guidSelectHeroId) = (list, default);
        AppointWindow.Get<ScrollView>("Scroll View").ToStart();
    }

    void UpdatePopupAppoint()
    {
        GetLabel(AppointWindow, "TextName").Text = Text("A61_TXT_00014", Data.GetNationNoblesse(m_nNoblesseId)?.Name);
        // Null > 0 is false, so the label shows both before a search and after one without result.
        // The next line tells the two apart.
        var (label, bFound) = (GetLabel(AppointWindow, "TextSearch"), m_listSearchHero?.Count > 0);
        label.Node.Active = !bFound;
        label.Text = m_listSearchHero == null ? Text("A61_TXT_00015") : Text("A61_TXT_00017", m_strSearchHero);
        var list = AppointWindow.Get("Scroll View");
        list.Active = bFound;
        Rows.Fill(
            list.Get("Viewport/Content"),
            m_goSearchHero,
            m_listSearchHero ?? [],
            (row, hero) => GetLabel(row, "TextName").Text = hero.Name,
            m_listSearchHero?.Find(hero => hero.HeroId == m_guidSelectHeroId), hero => { m_guidSelectHeroId = hero.HeroId; Redraw(); });
        UI.DisplayButtonInteractable(AppointWindow.Get<Button>("ButtonAppoint"), m_guidSelectHeroId != default);
    }

    void OnClickAppoint()
    {
        if (MyHero.GetNationNoblesseInstance(m_nNoblesseId) is not { } office)
            return;
        // An office can be filled once per calendar date: one given at 23:59 and vacated can be
        // filled again at 00:00.
        if (office.AppointmentDate.Date == MyHero.CurrentDateTime.Date)
            Hub.OnEventToastMessage(EnToastType.Error, Text("A61_TXT_00019"));
        else if (MyHero.GetNationNoblesseInstanceByHeroId(m_guidSelectHeroId) != null)
            Hub.OnEventToastMessage(EnToastType.Error, Text("A61_TXT_02001"));
        else
            CsCommandEventManager.Instance.SendNationNoblesseAppoint(m_nNoblesseId, m_guidSelectHeroId);
    }

    /// <summary>
    /// Closing waits for this event, so the search and the choice survive a click that only led to
    /// a message.
    /// </summary>
    void OnEventNationNoblesseAppoint() => Get<Node>("PopupNoblessAppoint").Active = false;
}
