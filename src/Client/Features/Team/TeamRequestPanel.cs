/*
 * Lists the requests that the role holds for one kind and sends back a yes or a no. OnOpen
 * remembers the kind, destroys the old entries and copies the template once per player; a refresh
 * takes the same path. Answer sends the reply and drops the request from both the role and the
 * list. OnLeave then reads what the role still holds to decide about the team button of the main
 * panel.
 */
namespace Vela.Client;

/// <summary>Players who want to join the team, or who invite the role into theirs. It opens with the kind, a <see cref="TeamRequestType"/>.</summary>
public class TeamRequestPanel : PanelLogic
{
    readonly List<SceneObject> _entries = [];
    /// <summary>
    /// Set by OnOpen; Answer sends it with the reply, and OnLeave looks up the remaining requests
    /// by it.
    /// </summary>
    int curType;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(ChildAt<Button>("quit/Button"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [int type])
        {
            HideSelf();
            return;
        }
        curType = type;
        foreach (var entry in _entries)
            EngineObject.Destroy(entry);
        _entries.Clear();
        sceneObject.FindRecursively("title")!.Get<Text>()!.text = Local(type == (int)TeamRequestType.JoinTeam ? "100" : "51");
        foreach (var player in Role?.GetTeamReqAddList(type) ?? [])
            Add(player);
        ShowEmpty();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    /// <summary>
    /// Counts the entries kept here, so it has to run after _entries has changed.
    /// </summary>
    void ShowEmpty() => sceneObject.FindRecursively("Empty")!.SetActive(_entries.Count == 0);

    void Add(MemeberInfo player)
    {
        var entry = EngineObject.Copy(sceneObject.FindRecursively("MemberItem")!);
        entry.name = "Request"; // the template is found by its own
        entry.SetActive(true);
        entry.transform.AttachTo(sceneObject.FindRecursively("Content")!.transform);
        entry.FindChild<Text>("Image/Name")!.text = player.name;
        entry.FindChild<Text>("Image/Power")!.text = player.power.ToString();
        BindIcon(entry.FindChild<UIImage>("Image/JobIcon"), UtilTools.GetJobIconSpriteName(player.job));
        entry.FindChild<Text>("Image/Lv/Text")!.text = Local("11", player.level);
        BindButton(entry.FindChild<Button>("Image/Confirm"), () =>
        {
            // The request must be gone before the panel hides, because OnLeave counts what is
            // left. Refusing keeps the panel open for the other players.
            Answer(player, entry, agrees: 1);
            HideSelf();
        });
        BindButton(entry.FindChild<Button>("Image/Refuse"), () =>
        {
            Answer(player, entry, agrees: 0);
            ShowEmpty();
        });
        _entries.Add(entry);
    }

    void Answer(MemeberInfo player, SceneObject entry, int agrees)
    {
        MessageHandler.OnLogicTeamRequestAnswer(curType, player.name, agrees);
        Role?.TeamReqDel(player);
        // An entry that stayed in the list would keep "Empty" hidden and be destroyed again at the
        // next opening.
        _entries.Remove(entry);
        EngineObject.Destroy(entry);
    }

    protected override void OnLeave()
    {
        // While requests of this kind remain, the button stays as it is.
        if (Role?.GetTeamReqAddList(curType) is { Count: > 0 })
            return;
        UIManager.GetPanelScript<PlayerMainPanel>()?.HideFuncBtn(CRoleObject.TeamTip, false);
        Role?.ShowWhoAsks(); // of the other kind
    }
}
