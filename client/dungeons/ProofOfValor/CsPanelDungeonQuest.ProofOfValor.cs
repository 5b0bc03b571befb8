namespace Mrvn;

// The proof of valour: an NPC explains the start, and announces the boxes.
public partial class CsPanelDungeonQuest
{
    void OnEventProofOfValorStart()
    {
        if (Data.ProofOfValor is { } proof)
            OpenNpcDungeonGuide(proof.StartGuideTitle, proof.StartGuideContent, proof.GuideImageName);
    }

    void OnEventProofOfValorBuffBoxCreated()
    {
        if (Data.ProofOfValor is { } proof)
            OpenNpcDungeonGuide(proof.BuffBoxCreationGuideTitle, proof.BuffBoxCreationGuideContent, proof.GuideImageName);
    }
}
