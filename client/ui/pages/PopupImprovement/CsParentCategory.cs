namespace Mrvn;

/// <summary>A category that only contains other categories. Clicking it expands or collapses them.</summary>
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
