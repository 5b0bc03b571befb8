/*
 * Shows the heroes in m_intro.m_csLobbyHeroList as four slots and the details of the selected one.
 * Show fills the slots, then SelectHero restores the earlier choice or takes the first hero.
 * Clicks and SelectHero both end in OnValueChangedSelectCharacter, which stores the hero in
 * m_intro, asks it for the 3D model and writes the details. Slot numbers are indexes into the hero
 * list, so the list and the slots must stay in the same order.
 */
using System.Globalization;

namespace Mrvn;

/// <summary>Lists the account's heroes on this server and lets the player enter the game with one of them.</summary>
public class CsPanelCharacterSelect : CsIntroView
{
    const string KeyButtonClose = "ButtonClose";
    const string KeyButtonStart = "ButtonStart";
    const string KeyButtonDeleteCharacter = "ButtonDeleteCharacter";
    const string KeyCharacterToggle = "CharacterToggle";
    const string KeyTextName = "TextName";
    const string KeyTexBattlePoint = "TexBattlePoint";
    const string KeyTexBattleValue = "TexBattleValue";
    const string KeyTextNation = "TextNation";
    const string KeyTextNationValue = "TextNationValue";
    const string KeyTextJob = "TextJob";
    const string KeyTextJobValue = "TextJobValue";

    /// <summary>
    /// The layout needs Toggle0 to Toggle3 and Button0 to Button3. A longer hero list is cut off
    /// here, though SelectHero can still pick a later hero.
    /// </summary>
    const int c_nSlots = 4;

    Button m_buttonClose;
    Button m_buttonStart;
    Button m_buttonDeleteCharacter;
    Node m_trCharacterToggle;
    Label m_textName;
    Label m_texBattlePoint;
    Label m_texBattleValue;
    Label m_textNation;
    Label m_textNationValue;
    Label m_textJob;
    Label m_textJobValue;

    /// <summary>Disabled while the server decides whether the game can start.</summary>
    internal Button StartButton => m_buttonStart;

    protected override void FindParts()
    {
        m_buttonClose = Part<Button>(KeyButtonClose);
        m_buttonStart = Part<Button>(KeyButtonStart);
        m_buttonDeleteCharacter = Part<Button>(KeyButtonDeleteCharacter);
        m_trCharacterToggle = Part(KeyCharacterToggle);
        m_textName = Part<Label>(KeyTextName);
        (m_texBattlePoint, m_texBattleValue) = (Part<Label>(KeyTexBattlePoint), Part<Label>(KeyTexBattleValue));
        (m_textNation, m_textNationValue) = (Part<Label>(KeyTextNation), Part<Label>(KeyTextNationValue));
        (m_textJob, m_textJobValue) = (Part<Label>(KeyTextJob), Part<Label>(KeyTextJobValue));
    }

    void ApplyStaticTexts()
    {
        SetText(m_buttonClose.Get<Label>("Text"), "A01_NAME_00005");
        SetText(m_buttonDeleteCharacter.Get<Label>("Text"), "A01_BTN_00012");
        SetText(m_buttonStart.Get<Label>("Text"), "A01_BTN_00013");
    }

    public void Show()
    {
        ApplyStaticTexts();
        BindButton(m_buttonClose, m_intro.OnClickCloseSelectCharacter);
        BindButton(m_buttonDeleteCharacter, m_intro.OnClickDeleteCharacter);
        // Hidden until a hero is selected, so it stays hidden when the list is empty.
        m_buttonDeleteCharacter.Node.Active = false;
        BindButton(m_buttonStart, m_intro.OnClickGameStart);
        // An earlier attempt may have ended with a lost connection. There is no hero if the server refused to create the first one.
        m_buttonStart.Interactable = m_intro.m_csLobbyHeroList.Count > 0;
        // With two heroes, slots 0 and 1 show them and slots 2 and 3 offer to create one.
        for (var i = 0; i < c_nSlots; i++)
            SetSlot(i, i < m_intro.m_csLobbyHeroList.Count ? m_intro.m_csLobbyHeroList[i] : null);
        // Opening the page selects a hero without a click, so it shouldn't sound like one.
        m_intro.m_bMute = true;
        SelectHero();
        m_intro.m_bMute = false;
    }

    /// <summary>
    /// A slot shows either its toggle, for a hero, or its button, for creating one.
    /// </summary>
    void SetSlot(int nSlot, CsLobbyHero? hero)
    {
        var toggle = m_trCharacterToggle.Get<Toggle>("Toggle" + nSlot);
        var button = m_trCharacterToggle.Get<Button>("Button" + nSlot);
        (toggle.Node.Active, button.Node.Active) = (hero != null, hero == null);
        // Show can run again on the same toggles. Without this, handlers would pile up and one
        // click would select the hero several times.
        toggle.Changed.Clear();
        if (hero == null)
        {
            toggle.On = false;
            SetText(button.Get<Label>("Text"), "A01_BTN_00011");
            BindButton(button, m_intro.OnClickCreateCharacterButton);
            return;
        }
        var character = toggle.Get<Node>("Character");
        character.Active = true;
        Write(character.Get<Label>("TextLevel"), Text("INPUT_TXT_LEVEL", hero.Level));
        // A hero with an empty name gets a fixed text, so the slot isn't left blank.
        Write(character.Get<Label>("TextName"), hero.Name == "" ? Text("A01_TXT_00021") : hero.Name);
        character.Get<Image>("ImageEmblem").Sprite = UI.LoadAsset<Sprite>("GUI/Common/ico_small_emblem_off_" + hero.JobId);
        toggle.Changed.Add(bOn => OnValueChangedSelectCharacter(nSlot, bOn));
    }

    // Selects the hero played last, who may not be among the first four.
    void SelectHero()
    {
        var heroes = m_intro.m_csLobbyHeroList;
        if (heroes.Count == 0)
            return;
        // FindIndex gives -1 when the hero is no longer in the list; Math.Max turns that into 0,
        // the first hero. The same happens if none was selected before.
        var nHero = m_intro.m_csLobbyHeroSelected is { } selected
            ? Math.Max(0, heroes.FindIndex(hero => hero.HeroId == selected.HeroId))
            : 0;
        // Only the first four heroes have a toggle to switch on.
        if (nHero < c_nSlots)
            SwitchOn(m_trCharacterToggle.Get<Toggle>("Toggle" + nHero));
        // Called directly, because SwitchOn raises no event and a hero past the fourth has no
        // toggle at all.
        OnValueChangedSelectCharacter(nHero, true);
    }

    // Doesn't raise the toggles' events, or the hero would be introduced twice.
    void SwitchOn(Toggle chosen)
    {
        foreach (var toggle in m_trCharacterToggle.FindAll<Toggle>())
            toggle.SetSilently(toggle == chosen);
    }

    /// <summary>
    /// The index may be 4 or more when it comes from SelectHero. It must be within the hero list.
    /// </summary>
    public void OnValueChangedSelectCharacter(int nSlot, bool bOn)
    {
        // The toggle being left also raises its event; acting on it would select the old hero
        // again.
        if (!bOn)
            return;
        var hero = m_intro.m_csLobbyHeroSelected = m_intro.m_csLobbyHeroList[nSlot];
        m_intro.SelectCharacter3D(nSlot);
        m_buttonDeleteCharacter.Node.Active = true;
        Write(m_textName, Text("INPUT_LEVEL_NAME", hero.Level, hero.Name));
        SetText(m_texBattlePoint, "A01_TXT_00007");
        // Groups digits in the manner of the player's culture, for example 1,234,567 in English;
        // zero is written as 0.
        Write(m_texBattleValue, hero.BattlePower.ToString("#,##0", CultureInfo.CurrentCulture));
        SetText(m_textNation, "A05_TXT_00002");
        // A nation missing from the game data leaves the value empty instead of failing. The job
        // below is treated alike.
        Write(m_textNationValue, CsGameData.Instance.NationList.Find(nation => nation.NationId == hero.NationId)?.Name ?? "");
        SetText(m_textJob, "A05_TXT_00001");
        Write(m_textJobValue, CsGameData.Instance.JobList.Find(job => job.JobId == hero.JobId)?.Name ?? "");
        if (!m_intro.m_bMute)
            UI.PlayUISound(EnUISoundType.ToggleGroup);
    }
}
