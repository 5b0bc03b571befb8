/*
 * Loads the character and lobby scenes, builds two models for each base job and presents them on
 * request. Load3DCharacterAsync finds the nodes and starts a tracked task, which waits for the job
 * list and sets m_bIsEndLoading when the models are done. The models wait inactive under
 * CharacterList and are found again by name, "Character" or "CustomCharacter" plus the job id, so
 * the screens and the camera depend on these names. SelectJob3D and SelectCharacter3D first hide
 * the models, then share FindModel, ShowBody and Present.
 */
namespace Mrvn;

// The 3D heroes: one model per job to present, one to customize, with lights and cameras.
public partial class CsSceneIntro
{
    const string CharacterSceneName = "IntroCharacter";

    /// <summary>
    /// Both fields are written together by the camera methods; m_bCustomZoom is true only in the
    /// Zoom state.
    /// </summary>
    EnCustomState m_enCustomState;
    bool m_bCustomZoom;

    /// <summary>
    /// Completes without waiting for the models, which are built in a task of their own;
    /// m_bIsEndLoading tells when they are ready.
    /// </summary>
    internal async Task Load3DCharacterAsync(CancellationToken token)
    {
        Log.Info("Load3DCharacterAsync()");
        await CsTaskHelper.Await(CsRes.LoadSceneAsync(CharacterSceneName, EnLoadSceneMode.Additive), token: token);
        await CsTaskHelper.Await(CsRes.LoadSceneAsync(LobbySceneName, EnLoadSceneMode.Additive), token: token);
        // Needs both scenes loaded, since it looks up a node for the lights and one for the lobby.
        FindCharacterScenes();
        KeepSingleEventSystem();
        CreateCharacterModel();
    }

    /// <summary>Looks up the nodes of the two scenes behind the screens. The lobby stays hidden until its panel is shown.</summary>
    internal void FindCharacterScenes()
    {
        (m_trLightList, m_trIntroRobby) = (Scenes.FindNode("LightList"), Scenes.FindNode(LobbySceneName));
        if (m_trIntroRobby != null)
            m_trIntroRobby.Active = false;
    }

    internal void CreateCharacterModel()
    {
        Log.Info("CreateCharacterModel()");
        StartTrackedTask(UpdateCharacterModelAsync);
    }

    async Task UpdateCharacterModelAsync(CancellationToken token)
    {
        try
        {
            var trCharacters = Scenes.GetNode("CharacterList");
            // On a slow connection, the jobs arrive after the scenes.
            await Until(() => CsGameData.Instance.JobList.Count > 0, token);
            // The copy keeps the loop intact if the job list changes during the awaits.
            foreach (var job in BaseJobs.ToArray())
                await CreateCharacterModelsAsync(trCharacters, job.JobId, token);
            m_bIsEndLoading = true;
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            // The loading screens are waiting for the models, so tell the player.
            ShowFatal("CreateCharacterModel : " + e.Message);
            // Rethrown so that the task still counts as failed. A cancellation does not match the
            // filter and passes through without a message.
            throw;
        }
    }

    /// <summary>The jobs available to a new hero.</summary>
    internal static IEnumerable<CsJob> BaseJobs =>
        CsGameData.Instance.JobList.Where(job => job.ParentJobId == 0 || job.ParentJobId == job.JobId);

    static async Task CreateCharacterModelsAsync(Node trCharacters, int nJobId, CancellationToken token)
    {
        // The prefab names are built from EnJob, so an id outside its range has none. Skipping it
        // lets the other jobs load.
        if (nJobId is < (int)EnJob.Gaia or > (int)EnJob.Witch)
        {
            s_UILog.W($"[Intro] job {nJobId} has no model to show");
            return;
        }
        var shown = await CreateModelAsync($"Prefab/Select/{(EnJob)nJobId}", trCharacters, "Character" + nJobId, token);
        Dress(shown, nJobId, true);
        var shaped = await CreateModelAsync($"Prefab/Select/Custom{(EnJob)nJobId}", trCharacters, "CustomCharacter" + nJobId, token);
        Dress(shaped, nJobId, false);
    }

    // Prepares all figures, so that each one appears without delay when it is shown.
    static void Dress(Node model, int nJobId, bool bCreate)
    {
        CsCustomizingManager.Instance.InitCustom(nJobId, model.Get("Character"), bCreate);
        foreach (var figure in model.FindAll<Figure>())
            figure.Prepare();
        model.Active = false;
    }

    /// <summary>
    /// A template that loads as null is an error too. The exception ends the loop in
    /// UpdateCharacterModelAsync, so the remaining jobs get no models and m_bIsEndLoading is not
    /// set.
    /// </summary>
    static async Task<Node> CreateModelAsync(string strLocation, Node trParent, string strName, CancellationToken token) =>
        await CsTaskHelper.Await(CsRes.LoadRequest<Template>(strLocation), token) is { } template
            ? template.Create(trParent, strName)
            : throw new FileNotFoundException($"{strLocation} 加载失败");

    /// <summary>
    /// Goes through the whole job list, including jobs that share their parent's model; for those
    /// FindCharacter returns null.
    /// </summary>
    internal void Init3DCharacter()
    {
        foreach (var job in CsGameData.Instance.JobList)
        {
            Show(FindCharacter("Character" + job.JobId), false);
            Show(FindCharacter("CustomCharacter" + job.JobId), false);
        }
    }

    /// <summary>
    /// Null when the character scene is not loaded or no model has this name.
    /// </summary>
    static Node? FindCharacter(string strName) => Scenes.FindNode("CharacterList")?.Find(strName);

    /// <summary>
    /// A job with a parent uses the parent's model: job 12 with ParentJobId 2 is shown as
    /// Character2. With ParentJobId 0 it uses its own id.
    /// </summary>
    static int ModelIdOf(CsJob job) => job.ParentJobId != 0 ? job.ParentJobId : job.JobId;

    /// <summary>Presents a job by its index in the job list.</summary>
    internal void SelectJob3D(int nIndex)
    {
        Init3DCharacter();
        // The index counts through the whole JobList, not only BaseJobs, and must lie within it.
        var job = CsGameData.Instance.JobList[nIndex];
        var model = FindModel(job);
        if (model == null)
            return;
        var body = ShowBody(model);
        if (body != null)
            CsCustomizingManager.Instance.InitCustom(ModelIdOf(job), body, true);
        // The timeline receives the job's own id here, but the model's id in SelectCharacter3D.
        // The two differ for a job with another job as its parent.
        Present(model, ModelIdOf(job), timeline => timeline.TimeLineCreateStart(job.JobId));
        DumpIntroRenderState("SelectJob3D job=" + ModelIdOf(job));
    }

    /// <summary>Presents the selected hero wearing their own gear.</summary>
    internal void SelectCharacter3D(int nIndex)
    {
        Init3DCharacter();
        // The hero comes from m_csLobbyHeroSelected, which must be set before the call. Without a
        // hero or a known job, the models stay hidden.
        if (m_csLobbyHeroSelected == null || CsGameData.Instance.GetJob(m_csLobbyHeroSelected.JobId) is not { } job)
            return;
        var model = FindModel(job);
        if (model == null)
            return;
        ShowBody(model);
        // Done before Present activates the model, so the hero appears with the gear already
        // changed.
        if (model.Find<CsEquipment>("Character") is { } equipment)
            equipment.MidChangeEquipments(new(m_csLobbyHeroSelected), false);
        Present(model, ModelIdOf(job), timeline => timeline.TimeLineSelectStart(ModelIdOf(job)));
        DumpIntroRenderState("SelectCharacter3D job=" + ModelIdOf(job));
    }

    static Node? FindModel(CsJob job)
    {
        var model = FindCharacter("Character" + ModelIdOf(job));
        if (model == null)
            Log.Info("没有对应职业的模型");
        return model;
    }

    static Node? ShowBody(Node model)
    {
        var body = model.Find("Character");
        Show(body, true);
        return body;
    }

    /// <summary>
    /// The callers start the timeline in different ways and so pass that step in. A model without a
    /// timeline is still shown and lit.
    /// </summary>
    void Present(Node model, int nModelId, Action<CsIntroCharacterTimeline> play)
    {
        model.Active = true;
        SetJobLightSetting(nModelId);
        if (model.Find<CsIntroCharacterTimeline>() is { } timeline)
            play(timeline);
    }

    internal void SetCharacterLight(bool bOn) => Show(CharacterLight, bOn);

    /// <summary>
    /// Null until FindCharacterScenes has found the light list, and when the list has no "Light"
    /// child; SetJobLightSetting then does nothing.
    /// </summary>
    Node? CharacterLight => m_trLightList == null ? null : m_trLightList.Find("Light");

    internal void SetJobLightSetting(int nModelId)
    {
        const string strEnd = "_LightSetting";
        var light = CharacterLight;
        if (light == null)
            return;
        // Turns on the setting of one job and turns off the others: for Gaia, Gaia_LightSetting is
        // on and Asura_LightSetting off. Children without the suffix are left alone.
        foreach (var setting in light.Children)
            if (setting.Name.EndsWith(strEnd, StringComparison.Ordinal))
                setting.Active = setting.Name == (EnJob)nModelId + strEnd;
    }
}
