using ClientCommon;
using Mrvn;

namespace Tests.Ingame;

/// <summary>
/// Experience comes from many sources, and each may raise the hero's level. The screen must show the new level, and everything that depends
/// on it must be told.
/// </summary>
public sealed class NewLevelTests : SceneTest
{
    /// <summary>All server events, of any feature, that contain the hero's level.</summary>
    static readonly Type[] s_news =
    [
        .. typeof(SEBServerEventBody)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(SEBServerEventBody)) && type.GetField("level") != null && type.GetField("exp") != null),
    ];

    static SEBServerEventBody Make(Type type, int level)
    {
        var news = (SEBServerEventBody)Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields())
            if (field.Name.ToLowerInvariant() is "maxhp" or "hp")
                field.SetValue(news, 1000);
            else if (field.FieldType.IsArray)
                field.SetValue(news, Array.CreateInstance(field.FieldType.GetElementType()!, 0));
        type.GetField("level")!.SetValue(news, level);
        return news;
    }

    [Fact]
    public void A_new_level_is_announced_whatever_its_source()
    {
        var me = Play("Ayla");
        var told = 1;
        me.Do(() => CsGameEventUIToUI.Instance.EventMyHeroLevelUp += () => told = me.Hero.Level);
        Assert.Empty(s_news.Index().Where(way =>
        {
            me.Hear(Make(way.Item, way.Index + 2));
            Steps(1);
            return (
                    told,
                    me.Do(() => Scenes.GetNode("MainUI").Get("Canvas/PanelMyHeroInfo/MyheroInfo/TextLevel").Get<Label>().Text)
                ) != (way.Index + 2, $"Lv. {way.Index + 2}");
        }).Select(way => way.Item.Name));
        Assert.Empty(me.Errors);
    }
}
