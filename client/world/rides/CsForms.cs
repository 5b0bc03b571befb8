namespace Mrvn;

/// <summary>Helpers for everything that a hero can ride or turn into.</summary>
static class CsForms
{
    const string c_strStatus = "status";

    /// <summary>Sets the animation status only if it has changed.</summary>
    public static void SetFormStatus(this Animator? animator, int nStatus)
    {
        if (animator != null && animator.GetInt(c_strStatus) != nStatus)
            animator.Set(c_strStatus, nStatus);
    }

    public static int GetFormStatus(this Animator? animator) => animator == null ? 0 : animator.GetInt(c_strStatus);

    /// <summary>The size of a mount that suits its rider; null for an unknown job.</summary>
    public static float? ScaleOf(int nBaseJobId) => (EnJob)nBaseJobId switch
    {
        EnJob.Gaia => 1.1f,
        EnJob.Asura => 0.9f,
        EnJob.Deva => 1,
        EnJob.Witch => 0.8f,
        _ => null,
    };

    /// <summary>The bone of the mount that the rider's hips are attached to.</summary>
    public static Node? SeatOf(Node? trRide) => trRide != null && trRide.Find<Figure>() is { } figure ? figure.Bone("Ride01") : null;
}
