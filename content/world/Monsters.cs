using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    const int Bite = 1, Stomp = 2, Peck = 3, Splash = 4, Slam = 5, Quake = 6, Havoc = 8;

    /// <summary>
    /// Makes an attack magical: <c>Magic + Slam</c> is a slam of light or fire, against which magic defence protects instead of physical
    /// defence.
    /// </summary>
    const int Magic = 10;

    const int Spark = Magic + 7;

    /// <summary>Makes up for the gear of most heroes, which protects them a little less from magic than from claws and fists.</summary>
    const float MagicFactor = .95f;

    /// <summary>The client has effects for the skills of these characters, by number. All others share the effects of number 19.</summary>
    static readonly Dictionary<string, int> s_characters = new()
    {
        ["wisp-grave"] = 3,
        ["wisp"] = 67,
        ["tyrant"] = 15,
        ["oldwood"] = 19,
        ["hermit"] = 20,
    };

    /// <summary>Factors for the health of a common monster of the same level.</summary>
    const float Hulk = 1.3f, Elite = 4, Boss = 12;

    public void Monsters()
    {
        foreach (var kind in new[] { 0, Magic })
        {
            Strike(kind + Bite, range: 2, cool: 2.4f, factor: 1);
            Strike(kind + Slam, range: 3.2f, cool: 3, factor: 1.2f, area: (3.4f, 120));
            Strike(kind + Quake, range: 9, cool: 10, factor: 2, area: (4, 360), warns: 2.5f);
            // Costs heroes in the ring two thirds of their health.
            Strike(kind + Havoc, range: 9, cool: 10, factor: 4, area: (4, 360), warns: 2.5f);
        }
        Strike(Stomp, range: 4, cool: 9, factor: 1, area: (3, 360), warns: 2.2f);
        Strike(Peck, range: 2.2f, cool: 2, factor: .9f);
        Strike(Splash, range: 1.8f, cool: 2.6f, factor: 1, element: 4);
        Strike(Spark, range: 7, cool: 3.4f, factor: .55f, element: 4); // a whole herd can reach the hero at the same time

        Monster(Ids.Monster.DewSlime, "slime", level: 1, scale: .9f, height: 1, radius: .5f, Splash);
        Monster(Ids.Monster.BrookSlime, "slime-blue", level: 2, scale: 1.1f, height: 1, radius: .55f, Splash);
        Monster(Ids.Monster.Boar, "boar", level: 3, scale: 1, height: 1, radius: .7f, Bite);
        Monster(Ids.Monster.GreyBoar, "boar-grey", level: 4, scale: 1, height: 1, radius: .8f, Bite, alert: 6);
        Monster(Ids.Monster.OldTusker, "tusker", level: 4, scale: 1.2f, height: 2, radius: 2.2f, [Bite, Stomp], tough: 9, alert: 12);
        Monster(Ids.Monster.MossHulk, "golem", level: 6, scale: 1, height: 2, radius: .9f, Slam, tough: Hulk, slow: true);
        Monster(Ids.Monster.Scarab, "scarab", level: 7, scale: 1, height: 1, radius: .7f, Bite);
        Monster(Ids.Monster.Vulture, "vulture", level: 8, scale: 1, height: 2, radius: .7f, Peck, alert: 4);
        Monster(Ids.Monster.RubyScarab, "scarab-ruby", level: 9, scale: 1.25f, height: 1, radius: .9f, Bite, alert: 4);
        Monster(Ids.Monster.EmberSlime, "slime-ember", level: 10, scale: 1, height: 1, radius: .7f, Splash, alert: 6);
        Monster(Ids.Monster.SandHulk, "golem-sand", level: 11, scale: 1.15f, height: 2, radius: 1, Slam, tough: Hulk, alert: 8, slow: true);
        Monster(
            Ids.Monster.Tyrant,
            "tyrant",
            level: 10,
            scale: 1,
            height: 4,
            radius: 1.8f,
            [Slam, Quake],
            tough: Boss,
            alert: 30,
            slow: true
        );

        Monster(Ids.Monster.TideToad, "toad", level: 12, scale: 1, height: 1, radius: .7f, Splash);
        Monster(Ids.Monster.StairCrab, "crab", level: 13, scale: .9f, height: 1, radius: .8f, Bite);
        Monster(Ids.Monster.Gull, "gull", level: 14, scale: .8f, height: 2, radius: .7f, Peck, alert: 4);
        Monster(
            Ids.Monster.WreckHulk,
            "golem-wreck",
            level: 16,
            scale: 1.1f,
            height: 2,
            radius: 1,
            Slam,
            tough: Hulk,
            alert: 6,
            slow: true
        );
        Monster(Ids.Monster.QuayGull, "gull-grey", level: 15, scale: .8f, height: 2, radius: .7f, Peck);
        Monster(Ids.Monster.LampWisp, "wisp", level: 27, scale: 1, height: 2, radius: .6f, Spark, alert: 5);
        Monster(Ids.Monster.LeafBoar, "boar-leaf", level: 17, scale: 1.1f, height: 1, radius: .8f, Bite);
        Monster(Ids.Monster.PondRoller, "roller", level: 18, scale: 1.1f, height: 1, radius: .7f, Bite);
        Monster(Ids.Monster.HornedGrub, "grub", level: 19, scale: 1.2f, height: 1, radius: .7f, Bite, alert: 5);
        Monster(
            Ids.Monster.BarkHulk,
            "golem-bark",
            level: 21,
            scale: 1.2f,
            height: 2,
            radius: 1.1f,
            Slam,
            tough: Hulk,
            alert: 6,
            slow: true
        );
        Monster(
            Ids.Monster.WoodTyrant,
            "tyrant",
            level: 21,
            scale: 1,
            height: 4,
            radius: 1.8f,
            [Slam, Quake],
            tough: Boss,
            alert: 30,
            slow: true
        );
        Monster(Ids.Monster.SnowBoar, "boar-snow", level: 23, scale: 1.25f, height: 1, radius: .9f, Bite);
        Monster(Ids.Monster.FrostSlime, "slime-frost", level: 25, scale: 1.1f, height: 1, radius: .7f, Splash, alert: 5);
        Monster(Ids.Monster.NightWolf, "wolf-night", level: 27, scale: 1.1f, height: 1, radius: .8f, Bite, alert: 8);
        Monster(
            Ids.Monster.Gatekeeper,
            "wisp-keeper",
            level: 27,
            scale: 1.6f,
            height: 2,
            radius: 1.1f,
            [Magic + Slam, Magic + Quake],
            tough: 2.5f,
            alert: 30
        );
        Monster(Ids.Monster.IceHulk, "golem-frost", level: 29, scale: 1, height: 2, radius: 1.2f, Slam, tough: Hulk, alert: 8, slow: true);
        // The guest is the same beast, but gives up instead of dying.
        foreach (var (id, body) in new[] { (Ids.Monster.OldTyrant, "tyrant"), (Ids.Monster.Guest, "guest") })
            Monster(
                id,
                body,
                level: 30,
                scale: 1,
                height: 4,
                radius: 1.8f,
                [Slam, Quake],
                tough: Boss,
                alert: 30,
                slow: true
            );
    }

    /// <param name="warns">the seconds between the warning and a great blow, which lands where its target stood; if a hero in such a body
    /// strikes it, it lands there at once</param>
    void Strike(int id, float range, float cool, float factor, (float Reach, float Angle)? area = null, int element = 0, float warns = 0)
    {
        const int physical = 1, magical = 2;
        const float uphill = 1.2f; // extra reach, so that a hero in such a body also hits targets that stand higher
        _data.monsterSkills += [new()
        {
            skillId = id,
            baseDamageType = id > Magic ? magical : physical,
            type = 1,
            elementalId = element,
            formType = Normal,
            isRequiredTarget = true,
            castRange = range,
            hitRange = range + 1,
            coolTime = cool,
            hitAreaType = Circle,
            hitAreaValue1 = warns > 0 ? area!.Value.Reach : Math.Max(area?.Reach ?? 0, range + uphill),
            hitAreaValue2 = area?.Angle ?? 90,
            hitAreaOffsetType = warns > 0 ? AtTarget : AtHero,
            ssStartDelay = warns,
            autoPriorityGroup = 1,
            autoWeight = area == null ? 100 : 40,
        }];
        _data.monsterSkillHits += [new() { skillId = id, hitId = 1, damageFactor = id > Magic ? factor * MagicFactor : factor }];
    }

    void Monster(
        int id,
        string template,
        int level,
        float scale,
        int height,
        float radius,
        int strike,
        float tough = 1,
        float alert = 0,
        bool slow = false
    ) => Monster(id, template, level, scale, height, radius, [strike], tough, alert, slow);

    /// <param name="height">Multiplied by the scale, this is how high above its feet its name and the damage appear.</param>
    /// <param name="radius">
    /// Heroes come no nearer than this and a step. A large animal should have more than half its length, or its head hides them.
    /// </param>
    /// <param name="tough">a factor for the health of a common monster of its level</param>
    /// <param name="alert">the distance from which it attacks heroes on its own; 0 for never</param>
    void Monster(
        int id,
        string template,
        int level,
        float scale,
        int height,
        float radius,
        int[] strikes,
        float tough = 1,
        float alert = 0,
        bool slow = false
    )
    {
        var character = s_characters.GetValueOrDefault(template, id);
        if (!Array.Exists(_data.monsterCharacters, known => known.monsterCharacterId == character))
            _data.monsterCharacters += [new() { monsterCharacterId = character, nameKey = $"MONSTER_NAME_{id}", templateName = template }];
        _data.monsters += [new()
        {
            monsterId = id,
            monsterCharacterId = character,
            nameKey = $"MONSTER_NAME_{id}",
            level = level,
            scale = scale,
            height = height,
            radius = radius,
            moveSpeed = slow ? 110 : 150,
            battleMoveSpeed = slow ? 280 : 380,
            visibilityRange = alert,
            patrolRange = 5,
            activeAreaRadius = 18,
            returnCompletionRadius = 2,
            skillCastingInterval = 2.2f,
            maxHp = (int)(MonsterHp(level) * tough),
            physicalOffense = (int)(MonsterAttack(level) * (tough > Elite ? 1.3 : 1)),
            questAreaRadius = 14,
            moveEnabled = true, attackEnabled = true, attackStopRange = strikes is [Spark, ..] ? 6 : 1.4f + radius, mentalStrength = 100,
        }];
        _data.monsterOwnSkills += [.. strikes.Select(strike => new WPDMonsterOwnSkill { monsterId = id, skillId = strike })];
        _data.monsterArranges += [new() { monsterArrangeId = id, monsterId = id }];
    }
}
