namespace Mrvn;

// The plain ones: they fight where the monsters come.

public class CsPlayThemeDungeonExp : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Exp;
    protected override Vector3 Centre => Data.ExpDungeon!.StartPosition;
    void OnEventExpDungeonWaveStart() => Begin();
}

public class CsPlayThemeDungeonGold : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Gold;
    protected override Vector3 Centre => Data.GoldDungeon!.StartPosition;
    void OnEventGoldDungeonStepStart() => Begin();
}

public class CsPlayThemeDungeonArtifactRoom : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.ArtifactRoom;
    void OnEventArtifactRoomStart() => Begin();
}

public class CsPlayThemeDungeonOsirisRoom : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.OsirisRoom;
    void OnEventOsirisRoomWaveStart() => Begin();
}

public class CsPlayThemeDungeonProofOfValor : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.ProofOfValor;
    void OnEventProofOfValorStart() => Begin();
}

public class CsPlayThemeDungeonFieldOfHonor : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.FieldOfHonor;
    void OnEventFieldOfHonorStart() => Begin();
}

public class CsPlayThemeDungeonSoulCoveter : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.SoulCoveter;
    protected override Vector3 Centre => Data.SoulCoveter!.StartPosition;
    void OnEventSoulCoveterWaveStart() => Begin();
}
