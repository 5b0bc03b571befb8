using Engine.Art;

namespace Engine;

/// <summary>What music and surroundings depend on. The app writes it, and the mixer reads it on another thread.</summary>
sealed class SoundMood
{
    volatile float _day = 1, _fight;

    /// <summary>0 at night, 1 by day, in between at dusk and dawn.</summary>
    public float Day { get => _day; set => _day = value; }

    /// <summary>0 in peace, 1 in the middle of a fight.</summary>
    public float Fight { get => _fight; set => _fight = value; }

    /// <summary>When a row of a score or of the surroundings plays; a fault if <see cref="Level"/> doesn't know it.</summary>
    public static string When(Statement row)
    {
        var when = row.Text("when");
        return when == "" || when.Split(',').All(word => word is "day" or "night" or "fight" or "calm")
            ? when
            : throw row.Fault($"\"{when}\" is neither day nor night, fight nor calm");
    }

    /// <summary>The strength of something that plays at "day", "night", "fight", "calm" or several of them: "night,calm".</summary>
    public float Level(string when)
    {
        if (when == "") return 1;
        var level = 1f;
        foreach (var word in when.AsSpan().Split(','))
            level *= when.AsSpan()[word] switch
            {
                "day" => Day,
                "night" => 1 - Day,
                "fight" => Fight,
                _ => 1 - Fight, // calm
            };
        return level;
    }
}
