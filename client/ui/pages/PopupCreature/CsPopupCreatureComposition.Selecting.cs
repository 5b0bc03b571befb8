/*
 * Lists the hero's creatures in a window when the player presses one of the two places. The flag
 * bMain says which place is being filled; it goes from OpenPopupSelectingCreature through the
 * row's button to OnClickSelectCreature, which checks the pick and stores its id. An accepted pick
 * ends in Chosen, which closes the window and redraws the page, while closing it by button or key
 * leaves the choice as it was.
 */
namespace Mrvn;

// The window for selecting one of the two creatures.
public partial class CsPopupCreatureComposition
{
    Node m_trPopupSelectingCreature;

    /// <summary>
    /// Has to run before the other methods, since they use the node found here.
    /// </summary>
    void InitializeSelecting()
    {
        m_trPopupSelectingCreature = Get<Node>("PopupSelectingCreature");
        EscapeKey.Closes(m_trPopupSelectingCreature, ClosePopupCreature);
        Bind(m_trPopupSelectingCreature.Get<Button>("ImageBackground/ButtonClose"), ClosePopupCreature);
        GetLabel(m_trPopupSelectingCreature, "ImageBackground/TextName").Text = Text("A146_TXT_00024");
        GetLabel(m_trPopupSelectingCreature, "ImageBackground/FrameNoCreature/Text").Text = Text("A146_TXT_00031");
    }

    void ClosePopupCreature() => m_trPopupSelectingCreature.Active = false;

    void OpenPopupSelectingCreature(bool bMain)
    {
        // Leaves out the creature in the other place, so that a creature can't be merged with
        // itself.
        var guidOther = bMain ? m_guidSubCreature : m_guidMainCreature;
        List<CsHeroCreature> listCreature = [.. Manager.HeroCreatureList.Where(creature => creature.InstanceId != guidOther)];
        Rows.Fill(
            m_trPopupSelectingCreature.Get("ImageBackground/Scroll View/Viewport/Content"),
            m_goCreatureComposeSelectItem,
            listCreature,
            (row, creature) =>
        {
            DrawCreature(row, creature);
            GetLabel(row, "ButtonSelect/Text").Text = Text("A146_BTN_00013");
            Bind(row.Get<Button>("ButtonSelect"), () => OnClickSelectCreature(bMain, creature));
        });
        m_trPopupSelectingCreature.Get("ImageBackground/Scroll View").Active = listCreature.Count > 0;
        m_trPopupSelectingCreature.Get("ImageBackground/FrameNoCreature").Active = listCreature.Count == 0;
        m_trPopupSelectingCreature.Active = true;
        m_trPopupSelectingCreature.Get<ScrollView>("ImageBackground/Scroll View").ToStart();
    }

    void OnClickSelectCreature(bool bMain, CsHeroCreature creature)
    {
        // The main creature survives the merge and is taken without checks. The protected slots
        // belonged to the previous choice, so they are cleared. The other creature gets lost, so
        // it may be neither participating nor cheered.
        if (bMain)
        {
            m_guidMainCreature = creature.InstanceId;
            m_listProtectedIndices.Clear();
            Chosen();
        }
        else if (creature.InstanceId == Manager.ParticipatedCreatureId)
            Toast("A146_TXT_03003");
        else if (creature.Cheered)
            Toast("A146_TXT_03004");
        else
            Ask("A146_TXT_00025", () =>
            {
                // Runs only after the player agrees. Until then the window stays open and the old
                // choice remains.
                m_guidSubCreature = creature.InstanceId;
                Chosen();
            });
    }

    void Chosen()
    {
        ClosePopupCreature();
        Redraw();
    }
}
