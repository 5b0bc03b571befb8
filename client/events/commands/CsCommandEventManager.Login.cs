using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Logging back in after a lost connection: first the account, then the hero. The response describes the whole hero, so everything the
// client knows about it is rebuilt. The first login belongs to the intro; it ends in the same hand-over.
public partial class CsCommandEventManager
{
    static readonly Dictionary<int, string> s_dicLoginRefusal = new()
    {
        [101] = "101 - 已在登录中或已登录。",
        [102] = "102 - 虚拟游戏服务器不存在。",
        [103] = "103 - 游戏服务器不同。",
        [104] = "104 -  用户不存在。",
        [105] = "105 - 访问密钥不一致。",
        [106] = "106 - 当前用户过多。",
    };

    static readonly Dictionary<int, string> s_dicHeroLoginRefusal = new()
    {
        [101] = "101 - 该英雄不存在。",
        [102] = "102 - 英雄创建尚未完成。",
    };

    bool m_bLogsIn;
    bool m_bLoginWaits;
    public bool IsLoggingIn => m_bLoginWaits || m_bLogsIn && WaitResponse;

    /// <summary>Holds back all other commands while the game data is checked before the login.</summary>
    public void PrepareLogin() => m_bLoginWaits = true;

    public void SendLogin()
    {
        ForgetCommand();
        (m_bLoginWaits, m_bLogsIn) = (false, true);
        Command<LoginResponseBody>(new LoginCommandBody
        {
            virtualGameServerId = CsConfiguration.Instance.GameServerSelected!.VirtualGameServerId,
            accessToken = CsConfiguration.Instance.User!.AccessToken,
        }, OnLogin);
    }

    void OnLogin(int nReturnCode, LoginResponseBody responseBody)
    {
        Log.Info($"OnEventResLogin : {nReturnCode}");
        if (nReturnCode == 0)
            SendHeroLogin();
        else
            RefuseLogin("OnEventResLogin", nReturnCode, s_dicLoginRefusal, "A01_ERROR_007");
    }

    public void SendHeroLogin() => Command<HeroLoginResponseBody>(new HeroLoginCommandBody { id = MyHero.HeroId }, OnHeroLogin);

    void OnHeroLogin(int nReturnCode, HeroLoginResponseBody responseBody)
    {
        Log.Info($"OnEventResHeroLogin : {nReturnCode}");
        if (nReturnCode != 0)
        {
            RefuseLogin("OnEventResHeroLogin", nReturnCode, s_dicHeroLoginRefusal, "A01_ERROR_006");
            return;
        }
        m_bLogsIn = false;
        CsHeroHandOver.Run(responseBody, bEvent: false).IsCreateEnter = false;
        Hub.OnEventHeroLogin();
    }

    /// <summary>Without a login the game can't continue: the player is told why and returns to the intro.</summary>
    void RefuseLogin(string strHandler, int nReturnCode, Dictionary<int, string> dicRefusal, string strKey)
    {
        m_bLogsIn = false;
        Log.Error($"ERROR ({strHandler}) : {dicRefusal.GetValueOrDefault(nReturnCode, nReturnCode.ToString())}");
        Hub.OnEventLoginRefused(FailureText(nReturnCode, strKey, dicRefusal.Count)!);
    }
}
