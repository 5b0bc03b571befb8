/*
 * Registers two cart grades and one cart of each, built by the Cart helper.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>The carts that heroes drive in main quests.</summary>
    [Feature]
    void Carts()
    {
        // Borrows the first two of the shared grade colors. A cart of grade 3 would need a third
        // row here, so Take has to grow with the highest grade used below.
        _data.cartGrades +=
        [
            .. s_gradeColors
                .Take(2)
                .Select(
                    (color, i) =>
                        new WPDCartGrade
                        {
                            grade = i + 1,
                            nameKey = $"CART_GRADE_{i + 1}",
                            colorCode = color,
                        }
                ),
        ];
        // The second argument is the grade and must be one of those added above.
        _data.carts += [Cart(Ids.Cart.Supper, 1, "cart"), Cart(Ids.Cart.Post, 2, "cart-post")];
    }

    static WPDCart Cart(int id, int grade, string template) =>
        new() { cartId = id, nameKey = $"CART_NAME_{id}", grade = grade, templateName = template, ridableRange = 2, radius = 1 };
}
