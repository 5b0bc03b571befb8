namespace Engine;

/// <summary>What music and surroundings go by. The app writes it, whoever mixes reads it from another thread.</summary>
sealed class SoundMood
{
    volatile float _day = 1, _fight;

    /// <summary>0 at night, 1 by day, between them at dusk and dawn.</summary>
    public float Day { get => _day; set => _day = value; }

    /// <summary>0 in peace, 1 in the middle of a fight.</summary>
    public float Fight { get => _fight; set => _fight = value; }

    /// <summary>How much there is of something for "day", "night", "fight", "calm" or several of them: "night,calm".</summary>
    public float Level(string when)
    {
        if (when == "") return 1;
        var level = 1f;
        foreach (var word in when.AsSpan().Split(','))
            level *= when.AsSpan()[word] switch { "day" => Day, "night" => 1 - Day, "fight" => Fight, "calm" => 1 - Fight, _ => throw new FormatException($"\"{when}\" is neither day nor night, fight nor calm") };
        return level;
    }
}
