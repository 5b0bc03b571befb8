/*
 * Signs the player in with an account of another platform. Each request method gives SignIn a
 * native command, a name for error messages, the result code that means the player cancelled, and
 * a callback. SignIn runs the command, and OnSignedIn sorts the outcome into success, cancellation
 * or error. On success the callback copies the returned ids into a request and passes it to
 * CreateUser.
 */
using Mrvn.Rest.Contracts;

namespace Mrvn;

// Third-party accounts: the platform tells us who the player is.
public partial class CsSceneIntro
{
    internal void OnClickLoginGoogle()
    {
        if (CanSignIn())
            RequestLoginWithGoogle();
    }

    internal void OnClickLoginFacebook()
    {
        if (CanSignIn())
            RequestLoginWithFacebook();
    }

    /// <summary>This login isn't available yet.</summary>
    internal void OnClickLoginPublish() { }

    bool CanSignIn()
    {
        if (Configuration.ConnectMode != CsConfiguration.EnConnectMode.ENGINE_ONLY)
            return true;
        Tell("This sign-in cannot be used inside the editor.");
        return false;
    }

    void RequestLoginWithGoogle() =>
        SignIn<LoginWithGoogleNAResponse>(
            new LoginWithGoogleNACommand(),
            "LoginWithGoogle",
            LoginWithGoogleNAResponse.kResult_Canceled,
        response => CreateUser(new CreateGoogleUserRequest { GoogleUserId = response.googleUserId }, "CreateGoogleUser"));

    void RequestLoginWithFacebook() =>
        SignIn<LoginWithFacebookNAResponse>(
            new LoginWithFacebookNACommand(),
            "LoginWithFacebook",
            LoginWithFacebookNAResponse.kResult_Canceled,
        response =>
            CreateUser(
                new CreateFacebookUserRequest { FacebookAppId = response.facebookAppId, FacebookUserId = response.facebookUserId },
                "CreateFacebookUser"
            )
    );

    /// <summary>
    /// There is no code for cancelling here: a result never equals null, so OnSignedIn reports
    /// every unsuccessful response as an error.
    /// </summary>
    internal void RequestLoginWithSolvarine() =>
        SignIn<LoginWithSolvarineNAResponse>(new LoginWithSolvarineNACommand(), "LoginWithSolvarine", null, response =>
            CreateUser(
                new CreateSolvarineUserRequest
                {
                    SolvarineUserId = response.solvarineUserId,
                    SolvarinePrivateKey = response.solvarinePrivateKey,
                },
                "CreateSolvarineUser"
            )
        );

    void SignIn<T>(NativeApiCommand command, string strName, int? nCanceled, Action<T> onSignedIn) where T : NativeApiResponse
    {
        // Subscribed before Run, so that a command which finishes at once isn't missed. IfHere
        // drops the result if the scene has ended.
        command.Finished += (_, _) => IfHere(() => OnSignedIn(command, strName, nCanceled, onSignedIn));
        command.Run();
    }

    void OnSignedIn<T>(NativeApiCommand command, string strName, int? nCanceled, Action<T> onSignedIn) where T : NativeApiResponse
    {
        // Failures come on two levels. Here the command itself failed or brought a response of
        // another type; below, the response arrived but may carry a cancellation, which only gets
        // a notice, or an error.
        if (!command.isOK || command.response is not T response)
        {
            Log.Info($"{command.error?.Message}\n{command.Trace()}");
            ShowFatal($"{strName}NACommand : {command.error?.Message}");
        }
        else if (response.isOK)
            onSignedIn(response);
        else if (response.result == nCanceled)
            Tell(Text("A167_TXT_00001"));
        else
        {
            CsLog.WithTag(null).E($"{response.errorMessage}\n{response.Trace()}");
            ShowFatal($"{strName}NAResponse : {response.errorMessage}");
        }
    }
}
