/*
 * Lets the player look for people, and fills the list of those who were found. Opening the part
 * asks the server for proposals, and a search asks for a name; when the record of found people
 * changes, ShowRecommendPart gives every row back to the pool and draws the list anew. Requests
 * are remembered by name in _asked, apart from the rows, so that they outlive a redraw and last
 * until CloseRecommendPart.
 */
using static Vela.Client.FriendDefine;

namespace Vela.Client;

public partial class FriendPanel // finding people: by their names, or whom the server proposes
{
    const string FoundPool = PoolManagerUtils.PoolKey.Prefab_FriendRecommond;

    /// <summary>
    /// The rows on show, popped from FoundPool. A row that is missing here isn't given back by
    /// GiveBackFound.
    /// </summary>
    readonly List<SceneObject> recommondList = [];
    /// <summary>Names of those who have been asked since the panel opened.</summary>
    readonly HashSet<string> _asked = [];
    InputField _searched = null!;

    /// <summary>0 for both.</summary>
    int SexWanted => recommendPart.Get<UIDropdown>("UIDropdown")!.value;

    partial void OnInitRecommendPart()
    {
        _searched = recommendPart.Get<InputField>("UIInputField")!;
        _searched.onSubmit.Add(_ => Search());
        // The place in this list is the number that SexWanted sends: 0 for both, 1 for FriendSex1,
        // 2 for FriendSex2. Another order would ask for the wrong people.
        recommendPart.Get<UIDropdown>("UIDropdown")!.options = [new(Local("FriendNoSex")), new(Local("FriendSex1")), new(Local("FriendSex2"))];
        BindButton(recommendPart.Get<Button>("Btn_GetMaster"), () => (_showsMasters ? (Action)SearchMasters : Propose)());
        BindButton(recommendPart.Get<Button>("SearchBtn"), Search);
        BindButton(recommendPart.Get<Button>("ImgClean"), () => _searched.text = "");
        BindButton(recommendPart.Get<Button>("Img_Close"), () => recommendPart.sceneObject.SetActive(false));
        BindButton(recommendPart.Get<Button>("Btn_AddAll"), AddAll);
    }

    void OpenRecommendPart()
    {
        // Comes first, because ShowRecommendPart draws nothing while the part is inactive. What
        // the record still holds from before is shown until the answer changes it.
        recommendPart.sceneObject.SetActive(true);
        ShowControlsForFriends(true);
        Propose();
        ShowRecommendPart();
        recommendPart.Show("NobodyFound", false); // the answer is on its way
    }

    void CloseRecommendPart()
    {
        recommendPart.sceneObject.SetActive(false);
        GiveBackFound();
        _asked.Clear();
    }

    /// <summary>
    /// An empty name asks for proposals, which is why Search turns a blank one away.
    /// </summary>
    void Propose() => MessageHandler.OnLogicSearchPerson("", SexWanted);

    void Search()
    {
        const int nothingToSearch = 160034;
        // "  " is trimmed to nothing and brings the message; " Ann " is sent as "Ann".
        if (_searched.text.Trim() is not { Length: > 0 } name)
            SystemText.ShowNoneSystemText(nothingToSearch, null);
        else if (curRootTab == FriendTab.Friend)
            MessageHandler.OnLogicSearchPerson(name, SexWanted);
    }

    void AddAll()
    {
        if (Role is not { } role)
            return;
        var names = new ValueList();
        foreach (var player in role.friendRecommendRecord.GetData().Values)
            names.AddWideStr(player.name);
        MessageHandler.OnLogicOneKeAdd(names);
        RememberAsked(role.friendRecommendRecord.GetData().Values.Select(static player => player.name));
    }

    /// <summary>Whoever has as many friends as there can be asks in vain.</summary>
    void RememberAsked(IEnumerable<string> names)
    {
        // The request has gone out by now. With a Room of 0 the names aren't kept, so the buttons
        // stay ready for another try.
        if (Room <= 0)
            return;
        _asked.UnionWith(names);
        DrawSoon(ShowRecommendPart);
    }

    void OnGetFriendRecommdRecordChange(RecordMode mode, string? uid, FriendRecordItem? player) => DrawSoon(ShowRecommendPart);

    /// <summary>
    /// The list is emptied along with the pushing, so that a second call can't give the same row
    /// back twice.
    /// </summary>
    void GiveBackFound()
    {
        foreach (var row in recommondList)
            PoolManagerUtils.PushPrefab(FoundPool, row);
        recommondList.Clear();
        recommendPart.Show("NobodyFound", false);
    }

    void ShowRecommendPart()
    {
        // The record can change while the part or its search button is hidden; the rows are then
        // left as they are.
        if (!recommendPart.sceneObject.activeSelf || !recommendPart.Get<SceneObject>("SearchBtn")!.activeSelf || Role is not { } role)
            return;
        GiveBackFound();
        recommendPart.Show("NobodyFound", role.friendRecommendRecord.GetData().Count == 0);
        // Ready as long as one person is neither a friend nor asked: of a friend, an asked one and
        // a stranger, the stranger keeps it ready until he is asked too.
        recommendPart.Get<Button>("Btn_AddAll")!.ShowReady(role.friendRecommendRecord.GetData().Values.Any(player => !role.friendRecord.HasKey(player.id) && !_asked.Contains(player.name)));
        foreach (var player in role.friendRecommendRecord.GetData().Values)
            if (AddFound(player.name, player.headIcon, player.level, player.job, player.sex) is { } row)
            {
                // Friends are known by id, but requests by name, as that is what they are sent
                // with. Being a friend goes before having been asked.
                var (isFriend, isAsked) = (role.friendRecord.HasKey(player.id), _asked.Contains(player.name));
                row.Write("Text", Local(isFriend ? "FriendRecomTip1" : isAsked ? "FriendAsked" : "FriendRecomTip2"));
                row.Show("Add", !isFriend);
                row.Get<Button>("Add")!.ShowReady(!isAsked); // who said no may be asked again
                BindButton(row.Get<Button>("Add"), () =>
                {
                    MessageHandler.OnLogicAddFriend(player.name);
                    RememberAsked([player.name]);
                });
            }
    }

    /// <summary>A further row with somebody who was found; its text and its button are the caller's.</summary>
    UICommonBind? AddFound(string name, string headIcon, int level, int job, int sex)
    {
        // When the pool has no row to give, the caller gets null and leaves this person out, but
        // goes on with the next.
        if (PoolManagerUtils.PopPrefab(FoundPool, recommendPart.Get<SceneObject>("RecomItem")) is not { } item)
            return null;
        item.transform.AttachTo(recommendPart.Get<ScrollView>("RecomSR")!.content);
        item.SetActive(true);
        recommondList.Add(item);
        var row = item.Get<UICommonBind>()!;
        BindPhoto(row.Get<UIImage>("Img_SenderIcon"), name, headIcon, job, sex);
        row.Write("Tex_MasterName", name);
        row.Write("Tex_MasterLevel", level.ToString());
        row.Write("Tex_MasterOccupation", UtilsProp.GetJobName(job, 0));
        return row;
    }
}
