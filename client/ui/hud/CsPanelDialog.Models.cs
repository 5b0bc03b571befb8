namespace Mrvn;

// The models of the speakers, each on a stage beside the text.
public partial class CsPanelDialog
{
    Stage? m_stageHero;
    Stage? m_stageNpc;

    void BindStages() => (m_stageHero, m_stageNpc) = (GetStage("3DCharacter"), GetStage("3DNpc"));

    Stage? GetStage(string strKey) => GetRef(strKey) is var node && node != null ? Stage.On(node) : null;

    void OffModels()
    {
        Show(m_stageHero, false);
        Show(m_stageNpc, false);
    }

    void RemoveModels()
    {
        if (m_stageHero != null)
            m_stageHero.Clear();
        if (m_stageNpc != null)
            m_stageNpc.Clear();
    }

    void LoadHeroModel()
    {
        if (m_stageHero != null)
            m_stageHero.ShowHero();
    }

    void LoadNpcModel(int nNpcId)
    {
        // NPCs of dungeons, guilds and wars are in separate tables.
        var strTemplate =
            m_trSpeaker != null && m_trSpeaker.Find<CsNpc>() is { } npc
                ? npc.TemplateName
                : CsGameData.Instance.GetNpcInfo(nNpcId)?.TemplateName;
        if (m_stageNpc != null && strTemplate != null)
            m_stageNpc.Show("Prefab/NpcObject/" + strTemplate);
    }
}
