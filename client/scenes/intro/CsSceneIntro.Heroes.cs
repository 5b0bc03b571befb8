/*
 * Sends the commands that create, name and delete a hero, and opens the next popup when the server
 * agrees. A new hero passes through creation, the naming tutorial, the name check and the name
 * command, and then enters the game through SendHeroLogin. After creation the steps work on
 * m_csLobbyHeroSelected, so it must point to the right hero before any of them is sent. A return
 * code other than zero is a refusal: the handler shows it and stops before the lobby moves on.
 */
using System.Text.RegularExpressions;
using ClientCommon;

namespace Mrvn;

// Creating, naming and deleting heroes.
public partial class CsSceneIntro
{
    /// <summary>
    /// Both limits are allowed lengths, counted in UTF-16 units.
    /// </summary>
    const int c_nNameMinLength = 2, c_nNameMaxLength = 8;

    // Digits, letters, Hangul syllables and ideographs.
    [GeneratedRegex("[^0-9a-zA-Z\uAC00-\uD7A3\u4E00-\u9FFF]")]
    private static partial Regex NotInNames();

    internal void OnClickCreateCharacter()
    {
        var data = CsGameData.Instance;
        // Nothing is sent unless a hero is being made and both its job and its nation exist in the
        // game data.
        if (m_csLobbyHeroNew is not { } hero || data.GetJob(hero.JobId) == null || data.GetNation(hero.NationId) == null)
            return;
        // The returned object takes the place of the edited one, and SendHeroCreate reads the
        // field, so this has to come first.
        m_csLobbyHeroNew = CsCustomizingManager.Instance.SaveObject(hero);
        SendHeroCreate();
    }

    /// <summary>
    /// Copies the appearance value by value. A new customizing value reaches the server only if it
    /// is added here too.
    /// </summary>
    void SendHeroCreate()
    {
        var hero = m_csLobbyHeroNew!;
        SendCommand<HeroCreateResponseBody>(ClientCommandName.HeroCreate, new HeroCreateCommandBody
        {
            jobId = hero.JobId,
            nationId = hero.NationId,
            customPresetHair = hero.CustomPresetHair,
            customFaceJawHeight = hero.CustomFaceJawHeight,
            customFaceJawWidth = hero.CustomFaceJawWidth,
            customFaceJawEndHeight = hero.CustomFaceJawEndHeight,
            customFaceWidth = hero.CustomFaceWidth,
            customFaceEyebrowHeight = hero.CustomFaceEyebrowHeight,
            customFaceEyebrowRotation = hero.CustomFaceEyebrowRotation,
            customFaceEyesWidth = hero.CustomFaceEyesWidth,
            customFaceNoseHeight = hero.CustomFaceNoseHeight,
            customFaceNoseWidth = hero.CustomFaceNoseWidth,
            customFaceMouthHeight = hero.CustomFaceMouthHeight,
            customFaceMouthWidth = hero.CustomFaceMouthWidth,
            customBodyHeadSize = hero.CustomBodyHeadSize,
            customBodyArmsLength = hero.CustomBodyArmsLength,
            customBodyArmsWidth = hero.CustomBodyArmsWidth,
            customBodyChestSize = hero.CustomBodyChestSize,
            customBodyWaistWidth = hero.CustomBodyWaistWidth,
            customBodyHipsSize = hero.CustomBodyHipsSize,
            customBodyPelvisWidth = hero.CustomBodyPelvisWidth,
            customBodyLegsLength = hero.CustomBodyLegsLength,
            customBodyLegsWidth = hero.CustomBodyLegsWidth,
            customColorSkin = hero.CustomColorSkin,
            customColorEyes = hero.CustomColorEyes,
            customColorBeardAndEyebrow = hero.CustomColorBeardAndEyebrow,
            customColorHair = hero.CustomColorHair,
        }, OnEventResHeroCreate);
    }

    void OnEventResHeroCreate(int nReturnCode, HeroCreateResponseBody responseBody)
    {
        if (nReturnCode != 0)
        {
            ShowRefusal("HeroCreate", nReturnCode, OnClickCreateCharacterError, ("A01_ERROR_00201", "英雄数量超过了最大持有数。"));
            return;
        }
        // The hero was built on the client, so its ID, level and battle power are taken from the
        // response. Without the ID, the naming and delete commands couldn't refer to it.
        var hero = m_csLobbyHeroNew!;
        (hero.HeroId, hero.Level, hero.BattlePower) = (responseBody.heroId, responseBody.level, responseBody.battlePower);
        m_csLobbyHeroList.Add(hero);
        // The tutorial and naming commands take their hero from the selection, so it must change
        // before the tutorial opens.
        m_csLobbyHeroSelected = hero;
        ClosePopupSelectNation();
        OpenPopupTutorial();
    }

    internal void SendHeroNamingTutorialComplete() =>
        SendCommand<HeroNamingTutorialCompleteResponseBody>(
            ClientCommandName.HeroNamingTutorialComplete,
        new HeroNamingTutorialCompleteCommandBody { heroId = m_csLobbyHeroSelected!.HeroId }, OnEventResHeroNamingTutorialComplete);

    void OnEventResHeroNamingTutorialComplete(int nReturnCode, HeroNamingTutorialCompleteResponseBody responseBody)
    {
        if (nReturnCode != 0)
        {
            ShowRefusal("HeroNamingTutorialComplete", nReturnCode, OnClickTutorialError,
                ("A01_ERROR_00301", "该英雄不存在。"), ("A01_ERROR_00302", "已完成命名教程。"));
            return;
        }
        // Keeps the local copy in step with the server. If the player leaves before naming the
        // hero, OnClickGameStart then opens the naming popup and not the tutorial again.
        m_csLobbyHeroSelected!.NamingTutorialCompleted = true;
        ClosePopupTutorial();
        OpenPopupCreateName();
    }

    internal void OnClickCheckCharacterName(string strName)
    {
        var hero = m_csLobbyHeroSelected!;
        // SendHeroNameSet has no parameter and reads the name from the hero, so it is stored
        // before the question can be answered.
        hero.Name = strName;
        // Spaces are checked before the length, then the permitted characters. "a b" fails for its
        // space, "a" for its length and "ab_c" for the underscore, while "abc" passes and leads to
        // the question.
        if (NameFault(strName) is { } strFault)
        {
            ShowMessage(Text(strFault), OpenPopupCreateName);
            return;
        }
        // A nation that isn't found leaves its place in the question empty.
        var strQuestion = string.Format(Text("A01_TXT_01005"), CsGameData.Instance.GetNation(hero.NationId)?.Name, strName);
        if (m_csPanelModal != null)
            m_csPanelModal.Choice(strQuestion, SendHeroNameSet, Text("PUBLIC_BTN_YES"), null, Text("PUBLIC_BTN_NO"), true);
    }

    /// <summary>
    /// The key of the text that explains what is wrong with a name; null if the name can be sent. Only the server knows the banned words.
    /// </summary>
    internal static string? NameFault(string strName) =>
        strName.Contains(' ') || strName.Contains('\u3000') ? "A01_TXT_00016"
        : strName.Length is < c_nNameMinLength or > c_nNameMaxLength ? "A01_TXT_00022"
        : NotInNames().IsMatch(strName) ? "A01_TXT_00016"
        : null;

    void SendHeroNameSet() => SendCommand<HeroNameSetResponseBody>(ClientCommandName.HeroNameSet,
        new HeroNameSetCommandBody { heroId = m_csLobbyHeroSelected!.HeroId, name = m_csLobbyHeroSelected.Name }, OnEventResHeroNameSet);

    void OnEventResHeroNameSet(int nReturnCode, HeroNameSetResponseBody responseBody)
    {
        if (nReturnCode != 0)
        {
            // A refused name must not stay on the hero, because OnClickGameStart takes a non-empty
            // name as a sign that the hero is complete. Emptied, it leads back to the naming
            // popup.
            m_csLobbyHeroSelected!.Name = "";
            // Code 103 continues with CreateNameError; after the other refusals the naming popup
            // opens again.
            ShowRefusal("HeroNameSet", nReturnCode, nReturnCode == 103 ? CreateNameError : OpenPopupCreateName,
                ("A01_ERROR_00401", "the name is not allowed"),
                ("A01_ERROR_00402", "该英雄不存在。"),
                ("A01_ERROR_00403", "the hero is complete already"),
                ("A01_ERROR_00404", "somebody has the name"), ("A01_TXT_00051", "the name contains a forbidden word"));
            return;
        }
        Configuration.SendFirebaseLogEvent("character_creation_finish");
        ClosePopupCreateName();
        // Set before the login is sent, since its response handler copies the flag to the hero
        // that enters the game.
        m_bIsCreateEnter = true;
        // The login is handed over as the fade's callback. If the server refuses it,
        // OnEventResHeroLogin fades the picture in again.
        StartFadeOut(SendHeroLogin);
    }

    internal void OnClickCharacterDeleteCheck(string? strText)
    {
        // The player confirms by typing a given word in the game's language. Null counts as empty
        // and spaces around either text are ignored, but upper and lower case must match.
        if ((strText ?? "").Trim() == Text("A01_TXT_00020").Trim())
            SendHeroDelete();
        else
            ShowMessage(Text("A01_TXT_00012"), OpenPopupCharacterDeleteCheck);
    }

    void SendHeroDelete() => SendCommand<HeroDeleteResponseBody>(ClientCommandName.HeroDelete,
        new HeroDeleteCommandBody { heroId = m_csLobbyHeroSelected!.HeroId }, OnEventResHeroDelete);

    void OnEventResHeroDelete(int nReturnCode, HeroDeleteResponseBody responseBody)
    {
        if (nReturnCode != 0)
        {
            ShowRefusal("HeroDelete", nReturnCode, DeleteCharacterError, ("A01_ERROR_00501", "该英雄不存在。"));
            return;
        }
        // Kept in a local, because the selection moves on below while the hero is still needed for
        // both lists.
        var hero = m_csLobbyHeroSelected!;
        m_csLobbyHeroList.Remove(hero);
        // This list holds IDs as text, so they are parsed and compared as Guids; a different
        // notation of the same ID still matches. Entries that can't be parsed stay.
        m_listCsCsUserHero?.RemoveAll(user => Guid.TryParse(user.HeroId, out var guidHeroId) && guidHeroId == hero.HeroId);
        // The first remaining hero becomes the selection, or null after the last one was deleted.
        // Null leads to the creation popup, since there is nothing left to select.
        m_csLobbyHeroSelected = m_csLobbyHeroList.FirstOrDefault();
        CsUIManager.Instance.Close<CsPopupCheck>();
        if (m_csLobbyHeroSelected != null)
        {
            OpenPopupSelectCharacter();
            return;
        }
        ClosePopupSelectCharacter();
        OpenPopupCreateCharacter();
    }
}
