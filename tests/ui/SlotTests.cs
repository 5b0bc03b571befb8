/*
 * Fills one item slot, or a row of stars, through CsUIData and reads back which parts are active
 * and which sprites and texts they show. The constructor creates the slot, and xUnit makes a new
 * instance for each test case. Within a test the same slot is filled repeatedly, so each call must
 * also undo what the one before has shown.
 */
using Mrvn;
using SampleWorld;

namespace Tests.Views;

/// <summary>What the slots show about items and gear.</summary>
public sealed class SlotTests : UiTest
{
    readonly Node _slot;

    public SlotTests() => _slot = App.Do(() => Assets.Get<Template>("GUI/Common/ItemSlot").Create(Scenes.GetNode("Canvas1")));

    static CsUIData UI => CsUIData.Instance;

    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "1-off")]
    [InlineData(2, "1-on")]
    [InlineData(11, "1-on 1-on 1-on 1-on 1-on 1-off")]
    [InlineData(12, "1-on 1-on 1-on 1-on 1-on 1-on")]
    [InlineData(13, "2-off")]
    [InlineData(24, "2-on 2-on 2-on 2-on 2-on 2-on")]
    public void Stars_show_the_enchant_level(int level, string stars)
    {
        var row = new Node("Stars", Scenes.GetNode("Canvas1"));
        for (var i = 0; i < 6; i++) new Node(i.ToString(), row).Add<Image>();
        // A star stands for two levels, "off" for the first and "on" for the second, and six stars
        // make a set of twelve. Level 11 is five full stars and a half one; level 13 = 12 + 1
        // starts again with a single star of the second kind.
        UI.UpdateEnchantLevelIcon(row, level);
        Assert.Equal(
            stars,
            string.Join(
                " ",
                row.Children.Where(s => s.Active).Select(s => s.Get<Image>().Sprite!.Name.Replace("ico_star", "").Replace("_equip_", "-"))
            )
        );
    }

    [Fact]
    public void Gear_is_compared_with_what_the_hero_wears()
    {
        var worn = Hero.HeroMainGearEquippedList[0]!;
        var arrow = _slot.Get<Image>("Gear/ImageBattlePower");
        UI.DisplayItemSlot(_slot, worn);
        Assert.Equal((false, true), (arrow.Node.Active, _slot.Get("Gear").Active));
        UI.DisplayItemSlot(_slot, worn.MainGear, 3, worn.BattlePower + 1, true, EnItemSlotSize.Small);
        Assert.Equal(
            (true, "ico_up", "+3", .64f),
            (arrow.Node.Active, arrow.Sprite!.Name, _slot.Get<Label>("Gear/TextLevel").Text, _slot.LocalScale.X)
        );
        UI.DisplayItemSlot(_slot, worn.MainGear, 3, worn.BattlePower - 1, true);
        Assert.Equal("ico_down", arrow.Sprite.Name);
        // Makes sure that the next check means something: by its bare power this gear would get
        // the arrow down, so a hidden arrow shows that no comparison was made.
        Assert.True(worn.MainGear.BattlePower < worn.BattlePower);
        UI.DisplayReward(_slot, worn.MainGear, true); // its bonuses are still unknown
        Assert.False(arrow.Node.Active);
    }

    [Fact]
    public void Items_show_count_and_grade_and_whether_they_can_be_used()
    {
        // A required level above 1 leaves room for a hero one level below it, who must see the
        // item in red.
        var item = CsGameData.Instance.ItemList.First(i => i.UsingType == EnUsingType.OnlyOne && i.RequiredMinHeroLevel > 1);
        UI.DisplayItemSlot(_slot, item, false, 0);
        Assert.Equal(
            ("", $"frm_rank{item.Grade:00}"),
            (_slot.Get<Label>("Item/TextCount").Text, _slot.Get<Image>("ImageFrameRank").Sprite!.Name)
        );
        foreach (var (level, red) in new[] { (item.RequiredMinHeroLevel - 1, true), (item.RequiredMinHeroLevel, false) })
        {
            Hero.Level = level;
            UI.DisplayItemSlot(_slot, item, true, 12);
            Assert.Equal((red, "12"), (_slot.Get("ImageRed").Active, _slot.Get<Label>("Item/TextCount").Text));
        }
    }
}
