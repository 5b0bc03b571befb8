using ClientCommon;

namespace Mrvn;

// Everything that the manager hears from the server.
public partial class CsCommandEventManager
{
    protected override void Handlers()
    {
        // Revival and travel
        ForeignResponse<GroggyMonsterItemStealStartResponseBody>(OnGroggyMonsterItemStealStart);
    }
}
