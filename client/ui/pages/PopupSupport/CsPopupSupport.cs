namespace Mrvn;

/// <summary>Regular rewards, one tab for each kind. Some are only available on certain days; their tab is locked on the others.</summary>
public class CsPopupSupport : MenuFrame
{
    protected override string? WhyLocked(CsSubMenu csSubMenu)
    {
        var today = MyHero.CurrentDateTime.DayOfWeek;
        return csSubMenu.EnSubMenu switch
        {
            EnSubMenu.LimitationGift when Data.LimitationGift?.LimitationGiftRewardDayOfWeekList.Exists(day =>
                day.DayOfWeek == (int)today
            ) != true => Data.LimitationGift?.ScheduleText ?? "",
            EnSubMenu.WeekendReward when today is DayOfWeek.Tuesday or DayOfWeek.Wednesday or DayOfWeek.Thursday =>
                Data.WeekendReward?.ScheduleText ?? "",
            _ => null,
        };
    }
}
