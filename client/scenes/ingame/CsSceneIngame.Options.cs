/*
 * Keeps the scene in step with the player's stored settings, measures the frame rate, and loads
 * gear models and object sounds ahead of use. SetOptionSetting reads the keys in s_aenOptions in
 * one go, while OnEventPlayerPrefsKeySet takes a single changed key; both store the value through
 * TakeOption, and the second then applies it to music, other heroes or quality. The two preloaders
 * are coroutines that wait for one load at a time and fill the shared caches in Ingame. Update
 * counts frames and works out m_flFps about once a second for Status to show.
 */
using System.Globalization;

namespace Mrvn;

// The player's options, music and preloading.
public abstract partial class CsSceneIngame
{
    /// <summary>
    /// Each pair is an NPC number and its count of voices, so (7000, 3) becomes SFX_NPCVoice_7000_1
    /// to SFX_NPCVoice_7000_3. GetNpcVoice builds the same names at random, so a count changed here
    /// needs a matching change to its range.
    /// </summary>
    static readonly string[] s_astrObjectSound =
    [
        "SFX_Mon_Hit_Public",
        .. ((int Npc, int Count)[])[(7000, 3), (7005, 3), (7008, 3), (7012, 3), (7013, 5), (7014, 3), (7015, 3), (7016, 3)] is var voices
            ? voices.SelectMany(voice => Enumerable.Range(1, voice.Count).Select(n => $"SFX_NPCVoice_{voice.Npc}_{n}")) : [],
    ];

    /// <summary>The period over which the frame rate is measured, in seconds.</summary>
    const float c_flFpsWindow = 1;

    float m_flTimer;
    int m_nFrames;
    /// <summary>
    /// Stays 0 until the first measuring window has passed.
    /// </summary>
    float m_flFps;

    static int Option(EnPlayerPrefsKey enKey) => CsConfiguration.Instance.GetSettingKey(enKey);

    static readonly EnPlayerPrefsKey[] s_aenOptions =
    [
        EnPlayerPrefsKey.Graphic,
        EnPlayerPrefsKey.Effect,
        EnPlayerPrefsKey.BGM,
        EnPlayerPrefsKey.EffectSound,
        EnPlayerPrefsKey.UserViewFilter,
        EnPlayerPrefsKey.UserViewLimit,
        EnPlayerPrefsKey.CombatRange,
        EnPlayerPrefsKey.AutoSkill2,
        EnPlayerPrefsKey.AutoSkill3,
        EnPlayerPrefsKey.AutoSkill4,
        EnPlayerPrefsKey.AutoSkill5,
    ];

    /// <summary>
    /// Only stores values. Music and quality level are left as they are, because those steps belong
    /// to OnEventPlayerPrefsKeySet.
    /// </summary>
    void SetOptionSetting()
    {
        foreach (var enKey in s_aenOptions)
            TakeOption(enKey, Option(enKey));
        Log.Info("SetOptionSetting()");
    }

    void TakeOption(EnPlayerPrefsKey enKey, int nValue)
    {
        // A key without a case changes nothing here. The on/off options count as on for exactly 1,
        // so any other number turns them off.
        switch (enKey)
        {
            case EnPlayerPrefsKey.CombatRange: Ingame.CombatRange = nValue; break;
            case EnPlayerPrefsKey.AutoSkill2: Ingame.AutoSkill2 = nValue == 1; break;
            case EnPlayerPrefsKey.AutoSkill3: Ingame.AutoSkill3 = nValue == 1; break;
            case EnPlayerPrefsKey.AutoSkill4: Ingame.AutoSkill4 = nValue == 1; break;
            case EnPlayerPrefsKey.AutoSkill5: Ingame.AutoSkill5 = nValue == 1; break;
            case EnPlayerPrefsKey.BGM: Ingame.BGM = nValue == 1; break;
            case EnPlayerPrefsKey.EffectSound: Audio.Effects = (Ingame.EffectSound = nValue == 1) ? 1 : 0; break;
            // Values 0 to 3 become limits of 0, 5, 10 or 15 heroes, which IsViewHero applies. Any
            // other value keeps the previous limit.
            case EnPlayerPrefsKey.UserViewLimit when nValue is >= 0 and <= 3: m_nUserViewLimit = nValue * 5; break;
            case EnPlayerPrefsKey.UserViewFilter: Ingame.UserViewFilter = (EnUserViewFilter)nValue; break;
            case EnPlayerPrefsKey.Graphic: Ingame.Graphic = nValue; break;
            case EnPlayerPrefsKey.Effect: Ingame.Effect = nValue; break;
        }
    }

    void OnEventPlayerPrefsKeySet(EnPlayerPrefsKey enPlayerPrefsKey, int nValue)
    {
        // Has to come first, because ChangeBGM decides by Ingame.BGM, which this call updates.
        TakeOption(enPlayerPrefsKey, nValue);
        switch (enPlayerPrefsKey)
        {
            case EnPlayerPrefsKey.BGM: ChangeBGM(); break;
            case EnPlayerPrefsKey.UserViewFilter: AllOthers(hero => hero.OnEventHideOptionChange()); break;
            // Ingame.Graphic has already taken the value whatever it is, but the quality level
            // follows only for 0 to 2.
            case EnPlayerPrefsKey.Graphic when nValue is >= 0 and <= 2: Quality.Level = nValue; break;
            case EnPlayerPrefsKey.Frame:
                // The rate comes from ChosenFrameRate, not from nValue. The measurement then
                // restarts, so that frames counted at the old rate don't mix with new ones.
                Quality.FrameRate = CsSceneMainUI.ChosenFrameRate;
                GuiStyleSetting();
                break;
        }
    }

    void OnEventOtherHeroView(bool bView)
    {
        Log.Info($"OnEventOtherHeroView  bView = {bView}");
        Ingame.OtherHeroView = bView;
    }

    void OnEventLoadingUIComplete()
    {
        if (MyHero.IsCreateEnter)
            Log.Info("OnEventLoadingUIComplete()");
    }

    protected void ChangeBGM()
    {
        Log.Info($"ChangeBGM()  BGM = {Ingame.BGM}");
        // With no source or clip there is nothing to start or stop; the choice stays in Ingame.BGM
        // for a later call.
        if (m_audioSource == null || m_audioSource.Clip == null)
            return;
        m_audioSource.PlaysAtStart = false; // or it would still play after this, whatever the player has chosen
        if (Ingame.BGM)
            m_audioSource.Play();
        else
            m_audioSource.Stop();
    }

    /// <summary>
    /// Creates one copy of each piece of gear, so that the first heroes don't have to wait for theirs. Runs only once per game session;
    /// assets unloaded later are loaded again when needed.
    /// </summary>
    IEnumerator<Wait> StartGearReourcesAsync()
    {
        // The pool node is also the sign that preloading has begun. It is created before the first
        // wait, so a second call stops here even while the first is still loading.
        if (Scenes.FindNode("GearPool") != null)
            yield break;
        var pool = new Node("GearPool");
        pool.Survive();
        // GearModels yields its entries one by one, so the cache is checked just before each load.
        // Two pieces of gear with the same template name therefore load it once, provided the
        // first load succeeded.
        foreach (var (dicCache, strKey, strLocation) in GearModels())
            if (!dicCache.ContainsKey(strKey) && Ingame.LoadAssetAsync<Template>(strLocation) is { } request)
            {
                yield return Wait.For(request);
                if (request.asset is { } template)
                    (dicCache[strKey] = template.Create(pool, strKey)).Active = false;
                else
                    Log.Info($"########        StartLoadSetEquip()         ##########   req.asset == nul     {strLocation}");
            }
    }

    /// <summary>
    /// Names the cache, key and asset path of each model. A weapon's key is its template name
    /// alone, while armour differs by job: job 2 with template X gives key 2X and path
    /// Prefab/HeroArmor/2/X. Faces and hair join job and number, so 23 is job 2, number 3. The keys
    /// must match those used to look the models up.
    /// </summary>
    static IEnumerable<(Dictionary<string, Node> Cache, string Key, string Location)> GearModels()
    {
        var jobs = Enumerable.Range(1, 4).ToArray();
        foreach (var strJob in jobs.Select(nJob => $"{(EnJob)nJob}"))
            yield return (Ingame.OtherPlayer, strJob, "Prefab/Player/" + strJob);
        // Gear without a template name, type or category, or of a category other than weapon and
        // armour, yields nothing.
        foreach (var gear in Data.MainGearList.Where(gear => !string.IsNullOrEmpty(gear.TemplateName)))
            if (gear.MainGearType?.MainGearCategory?.CategoryId == (int)EnMainGearCategory.Weapon)
                yield return (Ingame.Weapon, gear.TemplateName, "Prefab/HeroWeapon/" + gear.TemplateName);
            else if (gear.MainGearType?.MainGearCategory?.CategoryId == (int)EnMainGearCategory.Armor)
                foreach (var nJob in jobs)
                    yield return (Ingame.Armor, nJob + gear.TemplateName, $"Prefab/HeroArmor/{nJob}/{gear.TemplateName}");
        for (var n = 1; n <= 3; n++)
            foreach (var nJob in jobs)
            {
                yield return (Ingame.Face, $"{nJob}{n}", $"Prefab/HeroFace/{nJob}/{n}");
                yield return (Ingame.Hair, $"{nJob}{n}", $"Prefab/HeroHair/{nJob}/{n}");
            }
    }

    IEnumerator<Wait> ObjectSoundAsyncLoad()
    {
        // The missing names are collected once, before the first wait. A sound that fails to load
        // gets no entry, so a later run tries it again.
        foreach (var strName in s_astrObjectSound.Where(strName => !Ingame.ObjectSound.ContainsKey(strName)).ToArray())
            if (Ingame.LoadAssetAsync<Sound>("Sound/Object/" + strName) is { } request)
            {
                yield return Wait.For(request);
                if (request.asset is { } sound)
                    Ingame.ObjectSound[strName] = sound;
            }
    }

    void GuiStyleSetting()
    {
        (m_flTimer, m_nFrames) = (Time.Real, 0);
        Log.Info($"GuiStyleSetting()  Frame = {Option(EnPlayerPrefsKey.Frame)} / {Quality.FrameRate}");
    }

    protected override void Update()
    {
        m_nFrames++;
        // The division uses the time really elapsed, not the nominal second: 61 frames in 1.02
        // seconds give about 59.8. As the window must be exceeded first, the divisor is never
        // zero.
        if (Time.Real <= m_flTimer + c_flFpsWindow)
            return;
        m_flFps = m_nFrames / (Time.Real - m_flTimer);
        (m_flTimer, m_nFrames) = (Time.Real, 0);
    }

    /// <summary>A status line for debugging: measured and requested frame rate, screen size and server type.</summary>
    public string Status => m_csPlayer == null || Ingame.InGameCamera == null ? "" : string.Create(CultureInfo.InvariantCulture,
        $" [ {m_flFps:0.0} / {Quality.FrameRate:0.0} , {App.Screen.Pixels.X} x {App.Screen.Pixels.Y} , {CsConfiguration.Instance.ServerType}  ]   "
    );
}
