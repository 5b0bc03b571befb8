/*
 * Lets five slider rows serve the face and body submenus. s_aFace and s_aBody list the shapes by
 * submenu and row, and ShapeAt looks one up from the open menu each time, so a row's handlers are
 * bound once and follow the menu. Shape.Value reads and writes through the manager, so a change
 * reaches the model at once and no copy is kept here. Rows without a shape are hidden.
 */
using System.Globalization;

namespace Mrvn;

// Face and body: up to five sliders per part.
public partial class CsCustomizing
{
    /// <summary>A slider: its text key, and the face or body value that it changes.</summary>
    readonly record struct Shape(string Key, EnCustomFace Face = default, EnCustomBody Body = default)
    {
        public int Value
        {
            // Face numbers start at 1, so default, which is 0, means that this is a body shape.
            get => Face != default ? (int)Manager.TempCustom.GetCustomFace(Face) : Manager.TempCustom.GetCustomBody(Body);
            set
            {
                if (Face != default)
                    Manager.ChangeCustomFace(Face, value);
                else
                    Manager.ChangeCustomBody(Body, value);
            }
        }
    }

    static Shape Of(EnCustomFace enFace, string strKey) => new(strKey, Face: enFace);
    static Shape Of(EnCustomBody enBody, string strKey) => new(strKey, Body: enBody);

    /// <summary>
    /// The outer index is the submenu and the inner one is the row. A submenu can hold c_nRows
    /// shapes, as a sixth would have no row.
    /// </summary>
    static readonly Shape[][] s_aFace =
    [
        [
            Of(EnCustomFace.JawHeight, "A81_TXT_00008"),
            Of(EnCustomFace.JawWidth, "A81_TXT_00005"),
            Of(EnCustomFace.JawEndHeight, "A81_TXT_00006"),
            Of(EnCustomFace.FaceWidth, "A81_TXT_00009"),
        ],
        [Of(EnCustomFace.EyebrowHeight, "A81_TXT_00010"), Of(EnCustomFace.EyebrowRotation, "A81_TXT_00012")],
        [Of(EnCustomFace.EyesWidth, "A81_TXT_00014")],
        [Of(EnCustomFace.NoseHeight, "A81_TXT_00020"), Of(EnCustomFace.NoseWidth, "A81_TXT_00023")],
        [Of(EnCustomFace.MouthHeight, "A81_TXT_00024"), Of(EnCustomFace.MouthWidth, "A81_TXT_00025")],
    ];

    static readonly Shape[][] s_aBody =
    [
        [
            Of(EnCustomBody.HeadSize, "A81_TXT_00029"),
            Of(EnCustomBody.ArmsLength, "A81_TXT_00033"),
            Of(EnCustomBody.ArmsWidth, "A81_TXT_00032"),
            Of(EnCustomBody.ChestSize, "A81_TXT_00030"), Of(EnCustomBody.WaistWidth, "A81_TXT_00031"),
        ],
        [
            Of(EnCustomBody.HipsSize, "A81_TXT_00034"),
            Of(EnCustomBody.PelvisWidth, "A81_TXT_00035"),
            Of(EnCustomBody.LegsLength, "A81_TXT_00037"),
            Of(EnCustomBody.LegsWidth, "A81_TXT_00036"),
        ],
    ];

    static Shape[] ShapesOf(EnCustomizingMainMenu enMenu, int nSub)
    {
        var shapes = enMenu switch { EnCustomizingMainMenu.Face => s_aFace, EnCustomizingMainMenu.Body => s_aBody, _ => [] };
        // A submenu past the end has no shapes: the body has two, so index 2 gives an empty array,
        // which also hides the toggle through HasSubMenu.
        return nSub < shapes.Length ? shapes[nSub] : [];
    }

    Shape? ShapeAt(int nRow) => ShapesOf(m_enCustomizingMainMenu, m_nSubIndex) is var shapes && nRow < shapes.Length ? shapes[nRow] : null;

    Node Control(int nRow) => m_trDisplayControl.Get<Node>("Control" + nRow);

    void InitializeControl(int nRow)
    {
        var trControl = Control(nRow);
        UI.SetFont(trControl.Get<Label>("TextControlName"));
        UI.SetFont(trControl.Get<Label>("TextControlValue"));
        var slider = trControl.Get<Slider>("Slider");
        slider.Changed.Set(_ => OnValueChangedControlSlider(slider, nRow));
        SetButton(trControl.Get<Button>("ButtonRight"), () => OnClickControlRight(nRow));
        SetButton(trControl.Get<Button>("ButtonLeft"), () => OnClickControlLeft(nRow));
    }

    void DisplayControls()
    {
        for (var i = 0; i < c_nRows; i++)
        {
            var trControl = Control(i);
            trControl.Active = ShapeAt(i) != null;
            if (ShapeAt(i) is not { } shape)
                continue;
            SetText(trControl.Get<Label>("TextControlName"), shape.Key);
            var (slider, nValue) = (trControl.Get<Slider>("Slider"), shape.Value);
            // The limit is set before the value, so that the value is judged against the right
            // range. The text is written directly and is therefore right even if the slider
            // reports no change.
            slider.Max = m_nMaxValue;
            ChangeSliderText(i, nValue);
            slider.Value = nValue;
        }
        Display(m_trDisplayControl);
    }

    public void OnValueChangedControlSlider(Slider slider, int nRow)
    {
        // The slider's fraction is dropped, so 99.7 is stored as 99.
        var nValue = (int)slider.Value;
        ChangeSliderText(nRow, nValue);
        if (ShapeAt(nRow) is { } shape)
            shape.Value = nValue;
    }

    void ChangeSliderText(int nRow, int nValue) =>
        Control(nRow).Get<Label>("TextControlValue").Text = nValue.ToString("#,##0", CultureInfo.CurrentCulture);

    public void OnClickControlRight(int nRow) => Step(nRow, 1);
    public void OnClickControlLeft(int nRow) => Step(nRow, -1);

    void Step(int nRow, int nStep)
    {
        // The pattern with var always matches and just names the new value for the check. At 200,
        // a step to the right gives 201 and is refused.
        if (ShapeAt(nRow) is not { } shape || shape.Value + nStep is var nValue && (nValue < 0 || nValue > m_nMaxValue))
            return;
        shape.Value = nValue;
        // Moving the slider brings in its Changed handler, which refreshes the number beside it.
        Control(nRow).Get<Slider>("Slider").Value = nValue;
    }
}
