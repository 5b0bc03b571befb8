namespace Mrvn;

/// <summary>Regular rewards, one tab for each kind. Some are only available on certain days; their tab is locked on the others.</summary>
public class CsPopupSupport : MenuFrame
{
    protected override bool IsLocked(CsSubMenu csSubMenu) => csSubMenu.EnSubMenu switch
    {
        EnSubMenu.LimitationGift => Data.LimitationGift?.LimitationGiftRewardDayOfWeekList.Exists(day =>
            day.DayOfWeek == (int)MyHero.CurrentDateTime.DayOfWeek
        ) != true,
        EnSubMenu.WeekendReward => MyHero.CurrentDateTime.DayOfWeek is DayOfWeek.Tuesday or DayOfWeek.Wednesday or DayOfWeek.Thursday,
        _ => false,
    };
}
