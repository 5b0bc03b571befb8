namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Chat, and what the server has to say.</summary>
    void LoadTalk()
    {
        Table(rows.chattingTypes, Store.ChattingTypeList);
        Table(rows.banWords, Store.BanWordList);
        Table(rows.scheduleNotices, Store.ScheduleNoticeList);
        Table(rows.systemMessages, Store.SystemMessageInfoList);
    }
}
