/*
 * Fills the job page and keeps its texts, skill icons and 3D hero in line with the chosen job.
 * Show sets up the toggles and then calls the selection handler itself for the first job. That
 * handler shows the hero through m_intro, stores the job's id there and rebuilds the skill icons,
 * whose own handler swaps the description between skill and job. Toggles and handlers share
 * indexes into Jobs, not job ids. The flag m_intro.m_bMute suppresses click sounds while code, not
 * the player, changes the toggles.
 */
namespace Mrvn;

/// <summary>The first step of creating a hero: choosing a job, with its story and skills.</summary>
public class CsPanelCharacterCreate : CsIntroView
{
    const string KeyButtonNext = "ButtonNext";
    const string KeyButtonClose = "ButtonClose";
    const string KeyTextName = "TextName";
    const string KeyTextExplain = "TextExplain";
    const string KeyTextSkill = "TextSkill";
    const string KeySkillIconList = "SkillIconList";
    const string KeyCharacterToggle = "CharacterToggle";

    /// <summary>The basic attack has no icon here.</summary>
    const int c_nFirstSkill = 2;

    /// <summary>
    /// White at about half opacity (127 / 255 = .498), which fades the emblem of a job that isn't
    /// chosen.
    /// </summary>
    static readonly Color s_colorOff = new(1, 1, 1, 127 / 255f);

    Button m_buttonNext;
    Button m_buttonClose;
    Label m_textName;
    Label m_textExplain;
    Label m_textSkill;
    Node m_trSkillIconList;
    Node m_trCharacterToggle;

    static List<CsJob> Jobs => CsGameData.Instance.JobList;

    protected override void FindParts()
    {
        (m_buttonNext, m_buttonClose) = (Part<Button>(KeyButtonNext), Part<Button>(KeyButtonClose));
        (m_textName, m_textExplain, m_textSkill) = (Part<Label>(KeyTextName), Part<Label>(KeyTextExplain), Part<Label>(KeyTextSkill));
        (m_trSkillIconList, m_trCharacterToggle) = (Part(KeySkillIconList), Part(KeyCharacterToggle));
        SetText(m_textSkill, "A01_TXT_00055");
    }

    public void Show()
    {
        BindButton(m_buttonNext, m_intro.OnClickOpenCustomizing);
        BindButton(m_buttonClose, m_intro.OnClickCloseCreateCharacterPopup);
        Describe(Jobs[0].Name, Jobs[0].Description);
        var nJobs = CsSceneIntro.BaseJobs.Count();
        // The children must be named Toggle0, Toggle1 and so on without gaps, since they are
        // counted here but fetched by name. Those beyond the number of base jobs are hidden.
        for (var i = 0; i < m_trCharacterToggle.Children.Length; i++)
        {
            JobToggle(i).Node.Active = i < nJobs;
            if (i < nJobs)
                SetJobToggle(JobToggle(i), i);
        }
        m_intro.m_bMute = true;
        // SetJobToggle switched the first toggle on silently, so no event has selected its job
        // yet. The toggle must already be on, or the handler would return early.
        OnValueChangedSelectJobToggle(0, JobToggle(0));
        m_intro.m_bMute = false;
    }

    Toggle JobToggle(int nIndex) => m_trCharacterToggle.Get<Toggle>("Toggle" + nIndex);

    void SetJobToggle(Toggle toggle, int nIndex)
    {
        toggle.SetSilently(nIndex == 0);
        // The index is a parameter, so the handler keeps its own value; a captured loop counter
        // would have moved on by the time of a click.
        toggle.Changed.Set(_ => OnValueChangedSelectJobToggle(nIndex, toggle));
        toggle.Get<Image>("Background/ImageOff").Sprite = CsRes.Load<Sprite>("GUI/Common/ico_small_emblem_off_" + Jobs[nIndex].JobId);
        Write(toggle.Get<Label>("TextName"), Jobs[nIndex].Name);
        Paint(toggle, nIndex == 0);
    }

    static void Paint(Toggle toggle, bool bChosen)
    {
        toggle.Get<Label>("TextName").Color = bChosen ? UI.ColorSkyblue : UI.ColorGray;
        toggle.Get<Image>("Background/ImageOff").Color = bChosen ? Color.White : s_colorOff;
    }

    /// <summary>
    /// Runs for the toggle going off as well as for the one going on. Both are repainted, but only
    /// the latter selects a job, so one click gives one sound and one hero.
    /// </summary>
    public void OnValueChangedSelectJobToggle(int nIndex, Toggle toggle)
    {
        Paint(toggle, toggle.On);
        if (!toggle.On)
            return;
        if (!m_intro.m_bMute)
            UI.PlayUISound(EnUISoundType.ToggleGroup);
        m_intro.SelectJob3D(nIndex);
        m_intro.m_nLobbyHeroJobIdTemp = Jobs[nIndex].JobId;
        Describe(Jobs[nIndex].Name, Jobs[nIndex].Description);
        SetSkillToggles(nIndex);
    }

    void Describe(string strName, string strText)
    {
        Write(m_textName, strName);
        Write(m_textExplain, strText);
    }

    // Switches off the previous job's icons without playing a sound.
    void SetSkillToggles(int nJobIndex)
    {
        // Show may have muted the page already, so the previous value is restored at the end
        // instead of false.
        var bMute = m_intro.m_bMute;
        m_intro.m_bMute = true;
        for (var i = 0; i < m_trSkillIconList.Children.Length; i++)
        {
            // Bound before the toggle is switched off, so that an event raised by this describes
            // the new job and not the previous one.
            var toggle = BindSkill(nJobIndex, i);
            toggle.Node.Active = SkillOf(Jobs[nJobIndex], i) != null;
            toggle.On = false;
            // Icon 0 shows skill 2: for job 3 its sprite is skill_3_2.
            toggle.Get<Image>("Background").Sprite = CsRes.Load<Sprite>($"GUI/Skills/skill_{Jobs[nJobIndex].JobId}_{i + c_nFirstSkill}");
        }
        m_intro.m_bMute = bMute;
    }

    Toggle BindSkill(int nJobIndex, int nSkillIndex)
    {
        var toggle = m_trSkillIconList.Get<Toggle>("Toggle" + nSkillIndex);
        toggle.Changed.Set(_ => OnValueChangedSkillInfo(toggle, nJobIndex, nSkillIndex));
        return toggle;
    }

    /// <summary>
    /// Null if the job has no such skill; the icon is then hidden.
    /// </summary>
    static CsJobSkill? SkillOf(CsJob job, int nSkillIndex) =>
        CsGameData.Instance.JobSkillList.Find(skill => skill.JobId == job.JobId && skill.SkillId == nSkillIndex + c_nFirstSkill);

    public void OnValueChangedSkillInfo(Toggle toggle, int nJobIndex, int nSkillIndex)
    {
        var job = Jobs[nJobIndex];
        if (toggle.On && SkillOf(job, nSkillIndex) is { } skill)
        {
            Describe(skill.Name, skill.Description);
            // Silent, because an off event from another icon would replace the skill's text with
            // the job's.
            foreach (var other in m_trSkillIconList.Children)
                if (other != toggle.Node)
                    other.Get<Toggle>().SetSilently(false);
        }
        else
            Describe(job.Name, job.Description);
        if (!m_intro.m_bMute)
            UI.PlayUISound(EnUISoundType.ToggleGroup);
    }
}
