namespace Mrvn;

/// <summary>Gifts for being here, each kind on a tab. Some have their days; on the others their tab is closed.</summary>
public class CsPopupSupport : MenuFrame
{
    protected override bool IsLocked(CsSubMenu csSubMenu) => csSubMenu.EnSubMenu switch
    {
        EnSubMenu.LimitationGift => Data.LimitationGift?.LimitationGiftRewardDayOfWeekList.Exists(day => day.DayOfWeek == (int)MyHero.CurrentDateTime.DayOfWeek) != true,
        EnSubMenu.WeekendReward => MyHero.CurrentDateTime.DayOfWeek is DayOfWeek.Tuesday or DayOfWeek.Wednesday or DayOfWeek.Thursday,
        _ => false,
    };
}
