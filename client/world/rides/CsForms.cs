namespace Mrvn;

/// <summary>What all that a hero rides or becomes has in common.</summary>
static class CsForms
{
    const string c_strStatus = "status";

    /// <summary>Writes the movement only when it is another one.</summary>
    public static void SetFormStatus(this Animator? animator, int nStatus)
    {
        if (animator != null && animator.GetInt(c_strStatus) != nStatus)
            animator.Set(c_strStatus, nStatus);
    }

    public static int GetFormStatus(this Animator? animator) => animator == null ? 0 : animator.GetInt(c_strStatus);

    /// <summary>Animals fit their riders; null for one of no known job.</summary>
    public static float? ScaleOf(int nBaseJobId) => (EnJob)nBaseJobId switch
    {
        EnJob.Gaia => 1.1f,
        EnJob.Asura => 0.9f,
        EnJob.Deva => 1,
        EnJob.Witch => 0.8f,
        _ => null,
    };

    /// <summary>Where the rider's hips belong.</summary>
    public static Node? SeatOf(Node? trRide) => trRide != null && trRide.Find<Figure>() is { } figure ? figure.Bone("Ride01") : null;
}
