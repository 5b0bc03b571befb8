namespace Mrvn;

/// <summary>The button that is asking the player something, and what a press on it means.</summary>
public sealed class Asker
{
    readonly Control? m_button = App.Current.Input.Clicked;
    readonly object? m_meaning;

    public Asker() => m_meaning = m_button == null ? null : m_button.Meaning;

    /// <summary>
    /// The button has been disabled since, or does something else now, such as the next thing at another price: an earlier press was still
    /// on its way to the server and has done what the question is about, or it has happened by itself.
    /// </summary>
    public bool HasTakenBack => m_button != null && (!m_button.Interactable || !Equals(m_button.Meaning, m_meaning));
}

/// <summary>Belongs to a window that asks something, and closes it when the question has been taken back.</summary>
public sealed class AskerWindow : Component
{
    Asker m_asker;

    protected override void Shown() => m_asker = new();

    protected override void Update()
    {
        if (m_asker.HasTakenBack)
            Node.Active = false;
    }
}
