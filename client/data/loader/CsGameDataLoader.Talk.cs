/*
 * Fills Store with four flat tables for chat and messages; none of them has child rows to attach.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Chat and server messages.</summary>
    void LoadTalk()
    {
        Table(rows.chattingTypes, Store.ChattingTypeList);
        Table(rows.banWords, Store.BanWordList);
        Table(rows.scheduleNotices, Store.ScheduleNoticeList);
        Table(rows.systemMessages, Store.SystemMessageInfoList);
    }
}
