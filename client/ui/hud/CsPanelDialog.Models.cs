namespace Mrvn;

// The speakers themselves, each on a stage beside the text. A stage shows its models in full, whatever size they have.
public partial class CsPanelDialog
{
    const string c_strMyHero = "MyHero";
    const string c_strModelLayer = "UIChar";

    Node? m_tr3DCharacter;
    Node? m_tr3DNpc;
    Node? m_cameraCharacter;
    Node? m_cameraNpc;

    void BindStages() =>
        (m_tr3DCharacter, m_tr3DNpc, m_cameraCharacter, m_cameraNpc) = (GetRef("3DCharacter"), GetRef("3DNpc"), GetRef("CharacterCamera"), GetRef("NpcCamera"));

    IEnumerable<Node> ModelsOn(Node? trStage) => trStage == null ? [] : trStage.Children.Where(child => child != m_cameraCharacter && child != m_cameraNpc).ToArray();

    void OffModels()
    {
        Show(m_tr3DCharacter, false);
        Show(m_tr3DNpc, false);
    }

    void RemoveModels()
    {
        foreach (var model in ModelsOn(m_tr3DCharacter).Concat(ModelsOn(m_tr3DNpc)))
            model.Destroy();
    }

    void LoadHeroModel()
    {
        var hero = CsGameData.Instance.MyHeroInfo!;
        var nJobId = hero.Job is { ParentJobId: not 0 } job ? job.ParentJobId : hero.Job?.JobId ?? 0;
        if (!ShowModel(m_tr3DCharacter, c_strMyHero))
            LoadModelAsync("GUI/Common/Character" + nJobId, m_tr3DCharacter, m_cameraCharacter, c_strMyHero, UpdateCharacterModel).Forget();
    }

    void LoadNpcModel(CsNpcInfo npc)
    {
        if (!ShowModel(m_tr3DNpc, npc.Name))
            LoadModelAsync("Prefab/NpcObject/" + npc.TemplateName, m_tr3DNpc, m_cameraNpc, npc.Name).Forget();
    }

    /// <summary>True when there is nothing to load.</summary>
    bool ShowModel(Node? trStage, string strName)
    {
        if (trStage == null)
            return true;
        trStage.Active = true;
        foreach (var model in ModelsOn(trStage))
            model.Active = model.Name == strName;
        return ModelsOn(trStage).Any(model => model.Name == strName);
    }

    async Task LoadModelAsync(string strLocation, Node? trStage, Node? camera, string strName, Action<Node>? dress = null)
    {
        var template = await CsTaskHelper.Await(UI.LoadAssetAsync<Template>(strLocation), m_csLifetime.Token) as Template;
        if (template == null || trStage == null || !IsDialogShowing)
            return;
        Show(camera, true);
        var model = template.Create(trStage, strName);
        model.SetLayerBelow(App.Layer(c_strModelLayer));
        model.Tag = "Untagged";
        model.Angles = new(0, 180, 0);
        model.Active = true;
        dress?.Invoke(model);
    }

    void UpdateCharacterModel(Node model)
    {
        if (model.Find<CsUICharcterRotate>() is { } rotator && m_cameraCharacter != null)
            rotator.UICamera = m_cameraCharacter.Find<Camera>();
        if (model.Find<CsEquipment>() is not { } equipment)
            return;
        var look = new CsHeroCustomData(CsGameData.Instance.MyHeroInfo!);
        equipment.MidChangeEquipments(look, false);
        equipment.CreateWing(look, null, true);
    }
}
