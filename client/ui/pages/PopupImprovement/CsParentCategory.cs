namespace Mrvn;

/// <summary>A category that only holds others. A press shows or hides them.</summary>
public class CsParentCategory : Component
{
    public bool IsSelect { get; private set; }

    public void Unfold(List<Node> subCategories)
    {
        IsSelect = !IsSelect;
        subCategories.ForEach(row => row.Active = IsSelect);
        CsUIData.Instance.SetImage(Get<Node>("ImageArrow"), "GUI/PopupImprovement/ico_arrow01_" + (IsSelect ? "up" : "down"));
    }
}
