/*
 * Lets the player tell a chat channel where the role stands. The share button, shown only in
 * scenes of mode Normal, opens and closes a list of channels; each channel's handler works out
 * whether the role may speak there and hands that to Share. Share closes the list, then either
 * sends the place as a link or shows the refusal.
 */
using System.Globalization;

namespace Vela.Client;

public partial class MapPanel // telling others where the role is
{
    const string LinkColor = TextColors.Name;
    const int HintModel = 2;

    SceneObject _channels = null!;

    partial void InitSharing()
    {
        _channels = regionMap.Get<SceneObject>("ChannelChoose")!;
        _channels.SetActive(false);
        var share = regionMap.Get<Button>("Share")!;
        share.sceneObject.SetActive(GameSceneManager.GetSceneMode() == SceneMode.Normal);
        BindButton(share, OnClickShareBtn);
        BindButton(regionMap.Get<Button>("Team"), OnClickTeam);
        BindButton(regionMap.Get<Button>("Guild"), OnClickGuild);
        BindButton(regionMap.Get<Button>("World"), OnClickWorld);
    }

    void OnClickShareBtn() => _channels.SetActive(!_channels.activeSelf);

    void OnClickTeam() => Share(ChatType.Team, ObjectManager.mRole is { teamID: not 0 }, "ChatPanel_NoTeam");
    void OnClickGuild() => Share(ChatType.Guild, ObjectManager.mRole is { mstrGuildName.Length: > 0 }, "ChatPanel_NoGuild");
    /// <summary>
    /// Without a role the level is null, and the comparison with null is false, so the refusal is
    /// shown.
    /// </summary>
    void OnClickWorld() => Share(ChatType.World, ObjectManager.mRole?.mLevel >= GameConfigManager.GetIntVal("ChatWorldLevelLimit"), "ChatPanel_NoWorldLevel");

    void Share(ChatType channel, bool may, string refusal)
    {
        _channels.SetActive(false);
        if (may)
            SendToChat(channel);
        else
            SystemText.ShowNoneSystemText(refusal, HintModel);
    }

    /// <summary>Says where the role is, with a link that leads there. Only places that everybody can reach are told.</summary>
    static void SendToChat(ChatType type)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.Normal || ObjectManager.mRole is not { } role)
            return;
        // Stays 0 when the role has no data object to ask.
        var branch = 0;
        role.mDataObject?.QueryPropInt("CurBranchNo", ref branch);
        // Whole numbers in invariant form, whatever the player's culture: 12.6 becomes "13".
        var (scene, x, z) = (GameSceneManager.sceneID, role.Position.X.ToString("F0", CultureInfo.InvariantCulture), role.Position.Z.ToString("F0", CultureInfo.InvariantCulture));
        // The {0} is joined on after Local has done its work, so it reaches AddUrl unfilled.
        var text = Local("703", GetString(scene, StringType.SceneName), x, z) + "{0}";
        ChatModule.AddUrl(UrlAddWay.SendToServer, ChatUrl.UrlType.FindRoad, text, ChatModule.GenerateUrl([(int)ChatUrl.UrlType.FindRoad, scene, x, z, branch]),
            Local("319"), LinkColor, type);
    }
}
