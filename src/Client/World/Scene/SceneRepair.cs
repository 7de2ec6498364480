using System.Xml;
using Vela.GameResource;

namespace Vela.Client;

/// <summary>
/// A place that can't be opened because its files are damaged: the player may have those fetched anew that differ from the
/// server's. Only there while that goes on.
/// </summary>
public sealed class SceneRepair : Script
{
    const string List = "versions.xml", Root = "assets/data/", Timer = nameof(SceneRepair);
    const int MostOfList = 32 << 20, MostAtOnce = 4;
    const float ListSeconds = 60;

    /// <summary>Its files are those of the server, and still it can't be opened.</summary>
    static string _hopeless = "";
    static bool _leaves;

    /// <summary>The bundles of the place, as they are now.</summary>
    readonly record struct Place(BundleVersion Bundle, string File, long Offset);

    readonly string _scene = GameSceneManager.mstrSceneID, _folder = Config.sceneABPath;

    bool _isCovered;

    public static bool IsPossible => !Config.disableAssetRepair && Config.mstrRemotedABRootUrl != "" && Config.assetLoadFrom == ResourceLoadFrom.Bundle && _hopeless != Config.sceneABPath;

    /// <summary>Tells the player why the current place can't be opened, and what can be done.</summary>
    public static void Ask()
    {
        UIManager.ShowLoadingPanel(false); // it would go on loading for ever
        if (DLCManager.IsOnItsWay(GameSceneManager.sceneID))
            Offer(Local("SceneOnItsWay")); // the choice of roles shows how far it is
        else if (IsPossible)
            Offer(Local("SceneFileBroken") + "\n" + Local("SceneRepairOffer"), "SceneRepair");
        else
            Offer(Local("SceneFileBroken"));
        _hopeless = "";
    }

    /// <summary>
    /// Asks once no other question is open, and again when one has taken its place: that counts as a tap beside the box, but nobody is to
    /// leave by it.
    /// </summary>
    /// <param name="repair">The button's text; without one the player can only leave.</param>
    static void Offer(string text, string repair = "")
    {
        var scene = GameSceneManager.mstrSceneID;
        _leaves = false;
        TimerManager.AddTimerRepeat(Timer, 0, _ =>
        {
            if (SystemPrompt.Current is not null)
                _leaves = false;
            else if (!_leaves && IsClosed(scene))
                SystemPrompt.ShowMsgBox("UI_Tips", text, repair == "" ? PromptType.Style.OK : PromptType.Style.CANCEL_OK,
                    repair == "" ? Leave : Begin, funCancel: Leave, sureText: repair, cancelText: "SceneRepairLeave");
            else
            {
                TimerManager.Destroy(Timer);
                if (IsClosed(scene)) // another role may stand elsewhere
                    Instance.Get<Game>()!.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!.ExitRole();
            }
        });
    }

    static void Leave(PromptType? question) => _leaves = true;

    static void Begin(PromptType? question)
    {
        TimerManager.Destroy(Timer);
        new SceneObject(nameof(SceneRepair)).Add<SceneRepair>();
    }

    /// <summary>The player is still waiting for this place.</summary>
    static bool IsClosed(string scene) => GameSceneManager.mstrSceneID == scene && !GameSceneManager.mbSceneLoaded;

    protected override void Created() => sceneObject.KeepAcrossScenes();

    protected override void FirstFrame() => StartRoutine(Repair());

    /// <summary>
    /// Ends it when the player is gone: he may be back soon, and begin another. The loading screen makes room for questions, which
    /// lie below it: of the download, or when the line breaks.
    /// </summary>
    protected override void Frame()
    {
        if (!IsClosed(_scene))
            Destroy(sceneObject);
        else if (_isCovered == SystemPrompt.Current is not null)
            Cover(!_isCovered);
    }

    protected override void Destroyed() => LoadingPanel.Work = null;

    IEnumerator Repair()
    {
        LoadingPanel.Work = (Local("SceneRepairLook"), 0);
        Cover(true);
        BundleVersionList? list = null;
        yield return FetchList(found => list = found);
        var damaged = new List<BundleVersion>();
        if (list is not null)
        {
            var files = FindFiles(list);
            var check = Jobs.Run(() => files.FindAll(static file => !IsSound(file)).ConvertAll(static file => file.Bundle));
            yield return check;
            damaged = check.Result as List<BundleVersion> ?? [];
            LogHelper.Info($"[Repair] {damaged.Count} of {files.Count} files of {_folder} are damaged or missing");
        }
        var task = new AssetDownloader.DownloadTask { isRepairTask = true, maxDLingSize = MostAtOnce, onFinish = static () => { } };
        damaged.ForEach(task.AddTask);
        task.onProcess = (done, all) => LoadingPanel.Work = (Local("SceneRepairCourse", $"{done:0.0}", $"{all:0.0}"), all > 0 ? done / all : 0);
        if (damaged.Count > 0)
        {
            sceneObject.Add<AssetDownloader>().StartTask(task);
            while (task.downloading)
                yield return null;
        }
        Destroy(sceneObject);
        if (IsClosed(_scene)) // where only a region is missing, and nobody knows of another, it opens without that
            End(list is null && GameSceneManager.scene is not { readCompalte: true } ? DownloadErrorState.NetworkException : task.error, damaged.Count > 0);
    }

    void Cover(bool covered) => UIManager.ShowLoadingPanel(_isCovered = covered);

    void End(DownloadErrorState error, bool isChanged)
    {
        LoadingPanel.Work = null;
        if (error != DownloadErrorState.NoError)
        {
            Cover(false);
            if (error == DownloadErrorState.NoCellularAuthorization)
                Ask(); // the player said no: nothing failed
            else
                Offer(Local("SceneRepairFailed"), "SceneRepairAgain");
            return;
        }
        if (!isChanged)
            _hopeless = _folder;
        DLCManager.MountRepaired();
        Cover(true);
        GameSceneManager.OpenAgain();
    }

    static IEnumerator FetchList(Action<BundleVersionList?> answer)
    {
        using var request = WebRequest.Get(Config.GetRemotedABUrl(List));
        (request.TimeOut, request.MostBytes) = (ListSeconds, MostOfList);
        yield return request.Send();
        var reading = Jobs.Run(() => ReadList(request));
        yield return reading;
        answer(reading.Result as BundleVersionList);
    }

    /// <summary>On a worker, as it is long.</summary>
    static BundleVersionList? ReadList(WebRequest request)
    {
        try
        {
            if (request.IsError)
                throw new IOException(request.Error);
            return BundleVersionList.LoadFromXmlText(request.Text) ?? throw new FormatException("it is no list");
        }
        catch (Exception e) when (e is IOException or XmlException or FormatException or OverflowException or ArgumentException)
        {
            LogHelper.Error($"[Repair] the list of versions can't be had: {e.Message}");
            return null;
        }
    }

    /// <summary>All that the place consists of and that was downloaded with it, with what that needs.</summary>
    List<Place> FindFiles(BundleVersionList list)
    {
        var names = new HashSet<string>();
        var own = $"{Root}{_folder}/";
        var level = list.name2assets.Values.Where(bundle => bundle.Name.StartsWith(own, StringComparison.Ordinal)).Select(static bundle => bundle.DLC).DefaultIfEmpty(-1).Max();
        foreach (var (name, bundle) in list.name2assets)
            if ((name.StartsWith(own, StringComparison.Ordinal) || bundle.DLC == level && level > Config.packageInfo.dlc) && names.Add(name))
                for (var entry = ResourceMainfest.GetDependFirst(ResourceMainfest.GetBundleID(name)); entry >= 0; entry = ResourceMainfest.GetDependNext(entry))
                    names.Add(ResourceMainfest.GetBundleFileName(ResourceMainfest.GetDependValue(entry)));
        var files = new List<Place>();
        foreach (var name in names)
            if (list.GetBundleVersion(name, out var bundle))
                files.Add(PhysFS.GetFileInfo(DLCManager.FindRepaired(name) ?? name, out var file, out var offset) == PhysFSFileState.DirectAccess ? new(bundle!, file, offset) : new(bundle!, "", 0));
        return files;
    }

    /// <summary>On a worker.</summary>
    static bool IsSound(Place place)
    {
        if (place.File == "")
            return false;
        try
        {
            using var file = File.OpenRead(place.File);
            file.Position = place.Offset;
            if (place.Bundle.Size < 0 || place.Bundle.Size > file.Length - place.Offset)
                return false;
            var bytes = new byte[place.Bundle.Size];
            file.ReadExactly(bytes);
            return FileUtils.GetMD5Hash(new MemoryStream(bytes)) == place.Bundle.Md5;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
