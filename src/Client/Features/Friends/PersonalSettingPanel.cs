/*
 * Lets the player change the words and the picture that others see. A picture of the game's is
 * marked in a list of pooled rows and sent by SaveIcon. A photo is picked or taken through
 * PlatformUtils, uploaded in a coroutine, and made known by Use once it has an address. The static
 * ticket _photo ties both ways together, so that a later choice replaces an upload still under
 * way, even after the panel has closed.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>What others see of the player: a few words, and a picture of the game's or of the player's own.</summary>
public sealed class PersonalSettingPanel : PanelLogic
{
    const string IconPool = PoolManagerUtils.PoolKey.Prefab_SystemIcon;
    const int PhotoSide = 300;

    /// <summary>
    /// Mark is the "Select" object of a row. OnLeave finds the row to give back as its parent, so
    /// it has to stay directly below the row.
    /// </summary>
    readonly List<(string Name, SceneObject Mark)> _icons = [];
    InputField settingSign = null!;
    SceneObject iconPart = null!, customPart = null!;
    /// <summary>The marked picture of the game's; empty for none.</summary>
    string selectKey = "";

    /// <summary>The photo on its way to the others. Whoever chooses another picture meanwhile wants that.</summary>
    static Ticket? _photo;

    public override void OnInit()
    {
        base.OnInit();
        settingSign = Child<InputField>("UIInputField");
        (iconPart, customPart) = (Child("IconPart"), Child("CustomPart"));
        Bind("ButtonClose", HideSelf);
        Bind("ButtonWordCancel", HideSelf);
        Bind("ButtonWordSave", () =>
        {
            MessageHandler.OnLogicChangeSign(settingSign.text);
            HideSelf();
        });
        Bind("ChangeIcon", () => iconPart.SetActive(true));
        Bind("CloseIconPart", () => iconPart.SetActive(false));
        Bind("ButtonSave", SaveIcon);
        Bind("CustomIcon", () => customPart.SetActive(true));
        Bind("CancelPhote", () => customPart.SetActive(false));
        Bind("SelectPhote", () => TakePhoto(PlatformUtils.SelectAndCropPhoto));
        Bind("TakePhote", () => TakePhoto(PlatformUtils.TakeAndCropPhoto));
        Show("TakePhote", PlatformUtils.HasCamera);
    }

    void Bind(string button, Action action) => BindButton(Child<Button>(button), action);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        iconPart.SetActive(false);
        customPart.SetActive(false);
        settingSign.text = Role?.sign ?? "";
        Listeners.Add(Role?.photoUserDelegate, OnPlayerIconChanged);
        ShowIcons();
        // The delegate tells only of later changes, so the present picture is drawn here.
        OnPlayerIconChanged(null);
    }

    protected override void OnLeave()
    {
        foreach (var (_, mark) in _icons)
            PoolManagerUtils.PushPrefab(IconPool, mark.transform.parent!.sceneObject);
        // ShowIcons only adds to the list; rows left in it would be given back a second time at
        // the next closing.
        _icons.Clear();
    }

    void OnPlayerIconChanged(Args? args)
    {
        if (Role is { } role)
            BindPhoto(Child<UIImage>("Icon"), role.Name, role.photo, role.job, role.sex);
    }

    // Pictures of the game's

    /// <summary>For each sex a constant has the beginning of their names, and the first and last number.</summary>
    public static IEnumerable<string> IconsOf(string constant) =>
        constant.Split(',') is [var prefix, var first, var last] && int.TryParse(first, CultureInfo.InvariantCulture, out var from) && int.TryParse(last, CultureInfo.InvariantCulture, out var to) && to >= from
            ? Enumerable.Range(from, to - from + 1).Select(number => prefix + number) : [];

    void ShowIcons()
    {
        // The constant is chosen by the role's sex. "face,1,3" would give face1, face2 and face3;
        // a constant of another form, or with its last number below the first, gives no rows.
        foreach (var icon in IconsOf(GameConfigManager.GetStrVal($"SystemIcon{Role?.sex}")))
        {
            if (PoolManagerUtils.PopPrefab(IconPool, Child("BaseItem")) is not { } item)
                return;
            item.transform.AttachTo(Child<ScrollView>("UIHScroll_FaceBag").content);
            // Keeps the rows in the order of their numbers, wherever a pooled one stood before.
            item.transform.SetAsLastSibling();
            item.SetActive(true);
            _icons.Add((icon, item.FindChild("Select")!));
            BindIcon(item.FindChild<UIImage>("Image"), icon);
            BindButton(item.FindChild<Button>("Image"), () => Mark(icon));
        }
        // The address of the player's own photo matches no name here, so nothing is marked and
        // SaveIcon asks for a choice first.
        Mark(Role?.photo ?? "");
    }

    void Mark(string icon)
    {
        // Emptied first, so that selectKey can only hold a name that is in the list.
        selectKey = "";
        foreach (var (name, mark) in _icons)
        {
            mark.SetActive(name == icon);
            if (name == icon)
                selectKey = icon;
        }
    }

    void SaveIcon()
    {
        const int gamesOwn = 0, nothingChosen = 160033;
        if (selectKey.Length == 0)
        {
            SystemText.ShowNoneSystemText(nothingChosen, null);
            return;
        }
        // Without this a photo still being uploaded would arrive later and replace the picture
        // chosen now.
        _photo?.Close();
        MessageHandler.OnLogicChangePhoto(gamesOwn, selectKey);
        iconPart.SetActive(false);
    }

    // The player's own

    void TakePhoto(Action<Action<int, string>, int, int> take)
    {
        take(CustomPhoteCallBack, PhotoSide, PhotoSide);
        customPart.SetActive(false);
    }

    void CustomPhoteCallBack(int code, string path)
    {
        const int cancelled = 1, noPicture = 160036;
        // Owner and ticket are fixed at this moment; renewing the ticket puts this photo in the
        // place of one chosen earlier.
        if (code == 0 && Role is { } role)
            UploadCoroutine.StartCoroutineTask(Upload(path, role.mstrUid, Ticket.Renew(ref _photo)));
        else if (code == 0)
            return; // it has left meanwhile
        else
            LogHelper.ErrorFormat("Custom Phote Error:{0}", code);
        // Code 1, a cancelled choice, is logged like the other failures, but the player isn't told
        // of it.
        if (code is not (0 or cancelled))
            SystemText.ShowNoneSystemText(noPicture, null);
    }

    /// <summary>The picture is the role's who chose it, also when that has gone to another scene, or another role plays now.</summary>
    static IEnumerator Upload(string path, string owner, Ticket ticket)
    {
        const int longestJourney = 30, notArrived = 160032;
        string? address = null;
        yield return UploadUtils.UploadFile(path, place => address = place);
        // The time runs from the end of the upload, not from its start: a role between two scenes
        // has until 30 later on the real clock to be ready again.
        for (var latest = Clock.RealTime + longestJourney; Role is not { IsRoleReady: true } && Clock.RealTime < latest;)
            yield return null;
        // The ticket is taken last, only when the right role is ready. If another role plays or
        // the photo was replaced, it ends without a message, even when the upload failed.
        if (Role is not { IsRoleReady: true } role || role.mstrUid != owner || !ticket.Take())
            yield break;
        if (address is null)
            SystemText.ShowNoneSystemText(notArrived, null);
        else
            Use(address);
    }

    /// <summary>
    /// Both get the same address: the game server as the role's new picture, the web service as a
    /// report.
    /// </summary>
    static void Use(string address)
    {
        const int playersOwn = 1;
        MessageHandler.OnLogicChangePhoto(playersOwn, address);
        MessageHandler.OnLogicSendPhoto(address);
    }
}
