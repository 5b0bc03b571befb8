using ClientCommon;

namespace Mrvn;

[Packet<PDFriend>]
public partial class CsFriend
{
    readonly CsNation m_csNation;
    readonly CsJob m_csJob;
    [As(null)] int m_nLevel;
    [As(null)] long m_lBattlePower;

    public int Level => m_nLevel;
    public long BattlePower => m_lBattlePower;

    public void Update(PDFriend other) => (m_nLevel, m_lBattlePower) = (other.level, other.battlePower);
}

[Packet<PDFriendApplication>]
public partial class CsFriendApplication
{
    [From("applicantId")] readonly Guid m_guidApplicationId;
    [From("applicantName")] readonly string m_strApplicationName;
    [From("applicantNationId")] readonly CsNation m_csNationApplication;
    readonly CsNation m_csNationTarget;
}

/// <summary>A hero met while playing, whom the player may ask to be a friend.</summary>
[Packet<PDTempFriend>]
public partial class CsTempFriend
{
    readonly CsNation m_csNation;
    readonly CsJob m_csJob;
    int m_nLevel;
    long m_lBattlePower;
    [Deadline] float m_flRegElapsedTime;
}

[Packet<PDBlacklistEntry>]
public partial class CsBlacklistEntry
{
    readonly CsNation m_csNation;
    readonly CsJob m_csJob;
    int m_nLevel;
    long m_lBattlePower;
}

/// <summary>Another hero who has killed this one.</summary>
[Packet<PDDeadRecord>]
public partial class CsDeadRecord
{
    readonly CsNation m_csNation;
    readonly CsJob m_csJob;
    int m_nLevel;
    long m_lBattlePower;
    [As(null)] float m_flRegElapsedTime;

    partial void Init(PDDeadRecord packet) => RegElapsedTime = packet.regElapsedTime;

    /// <summary>Seconds since the death. Stored as the moment of the death, so that the value keeps counting.</summary>
    public float RegElapsedTime { get => Time.Real - m_flRegElapsedTime; set => m_flRegElapsedTime = Time.Real - value; }
}

[Packet<PDSearchHero>(Without = ["nationId", "jobId", "level"])] public partial class CsSearchHero;
