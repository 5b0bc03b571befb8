namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Finn at the pond sells lanterns, which give the whole guild more experience for an hour.</summary>
    [Feature]
    void OpenGuildBlessing()
    {
        const int finn = 904, hour = 3600;
        _data.gameConfig.guildBlessingGuildTerritoryNpcId = finn;
        Blessing(1, factor: 1.5f, dia: 100);
        Blessing(2, factor: 2, dia: 300);

        void Blessing(int id, float factor, int dia) =>
            _data.guildBlessingBuffs += [
                new()
                {
                    buffId = id,
                    nameKey = $"GUILD_BLESSING_{id}",
                    descriptionKey = "GUILD_BLESSING_MORE",
                    expRewardFactor = factor,
                    duration = hour,
                    dia = dia,
                },
            ];
    }
}
