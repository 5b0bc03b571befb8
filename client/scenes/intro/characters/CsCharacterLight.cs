/*
 * Looks up four groups of lights once in Created, then switches its own node off, so that enabling
 * the node later runs Shown. Shown picks a group by the parent node's name and turns the others
 * off. The groups are shared scene nodes, so the instance shown last decides which one is lit.
 */
namespace Mrvn;

/// <summary>Sits below a hero's stage. Whenever it is enabled, it switches to the lights made for the hero's job.</summary>
public class CsCharacterLight : Component
{
    Node? m_trfGaiaLights;
    Node? m_trfAsuraLights;
    Node? m_trfDevaLights;
    Node? m_trfWitchLights;

    protected override void Created()
    {
        var list = Scenes.FindNode("LightList");
        var light = list == null ? null : list.Find("Light");
        if (light != null)
        {
            light.Active = true;
            m_trfGaiaLights = light.Find("Gaia_LightSetting");
            m_trfAsuraLights = light.Find("Asura_LightSetting");
            m_trfDevaLights = light.Find("Deva_LightSetting");
            m_trfWitchLights = light.Find("Witch_LightSetting");
        }
        Node.Active = false;
    }

    protected override void Shown()
    {
        // No parent, or a name outside these eight, gives null, and then each group that was found
        // goes dark.
        var own = (Node.Parent == null ? "" : Node.Parent.Name) switch
        {
            "Character1" or "CustomCharacter1" => m_trfGaiaLights,
            "Character2" or "CustomCharacter2" => m_trfAsuraLights,
            "Character3" or "CustomCharacter3" => m_trfDevaLights,
            "Character4" or "CustomCharacter4" => m_trfWitchLights,
            _ => null,
        };
        foreach (var lights in (ReadOnlySpan<Node?>)[m_trfGaiaLights, m_trfAsuraLights, m_trfDevaLights, m_trfWitchLights])
            if (lights != null)
                lights.Active = lights == own;
    }
}
