namespace Server;

/// <summary>The hero attributes that rules ask for, by their ids in the game data.</summary>
public enum Attr
{
    MaxHp = 1,
    PhysicalOffense = 2,
    MagicalOffense = 3,
    PhysicalDefense = 4,
    MagicalDefense = 5,

    /// <summary>How many of a hundred hits are half as hard again and can't be guarded against.</summary>
    Smash = 10,

    /// <summary>How many of a hundred hits do only half their damage.</summary>
    Guard = 11,
    FireAttack = 12,
    FireResistance = 13,
    LightningAttack = 14,
    DarkAttack = 16,
    LightAttack = 18,
    Attack = 29,
}

/// <summary>The sum of what all features add to a hero's attributes.</summary>
public sealed class Attrs
{
    readonly Dictionary<int, int> _values = [];
    readonly Dictionary<int, float> _effects = [];

    /// <summary>The part of the attack that also counts as offense in the battle power.</summary>
    public int AttackAsOffense { get; set; }

    public int this[Attr attr] => this[(int)attr];
    public int this[int attrId] => Own(attrId) is var own && _effects.TryGetValue(attrId, out var share) ? own + (int)(own * share) : own;

    /// <summary>The value without effects inside dungeons, as it counts in the battle power.</summary>
    public int Own(int attrId) => _values.GetValueOrDefault(attrId);

    /// <summary>An effect inside a dungeon raises an attribute by a share of its own value, or lowers it.</summary>
    public void Affect(Attr attr, float share) => Affect((int)attr, share);
    public void Affect(int attrId, float share) => _effects[attrId] = _effects.GetValueOrDefault(attrId) + share;

    /// <summary>The attack attributes of elements 1 to 4. Light comes before dark here, but after it among the attributes.</summary>
    static readonly Attr[] s_elements = [default, Attr.FireAttack, Attr.LightningAttack, Attr.LightAttack, Attr.DarkAttack];

    public int AttackWith(int element) => element == 0 ? 0 : this[s_elements[element]];

    /// <summary>Each resistance has the id after that of its attack.</summary>
    public int ResistanceTo(int element) => element == 0 ? 0 : this[s_elements[element] + 1];

    public void Add(Attr attr, int value) => Add((int)attr, value);
    public void Add(int attrId, int value) => _values[attrId] = Own(attrId) + value;

    /// <summary>Adds the five values that levels, mounts and mount gear have, given as ids of attribute values.</summary>
    public void Add(
        Tables data,
        long maxHp,
        long physicalOffense,
        long magicalOffense,
        long physicalDefense,
        long magicalDefense,
        float factor = 1
    )
    {
        Add(Attr.MaxHp, (int)(data.AttrValue(maxHp) * factor));
        Add(Attr.PhysicalOffense, (int)(data.AttrValue(physicalOffense) * factor));
        Add(Attr.MagicalOffense, (int)(data.AttrValue(magicalOffense) * factor));
        Add(Attr.PhysicalDefense, (int)(data.AttrValue(physicalDefense) * factor));
        Add(Attr.MagicalDefense, (int)(data.AttrValue(magicalDefense) * factor));
    }
}
