namespace Mrvn;

// The proof of valour: somebody says how it begins, and when boxes appear.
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
