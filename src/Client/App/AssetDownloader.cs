namespace Vela.Client;

/// <summary>What the player allowed a download to use.</summary>
public enum UserNetworkAuthorization { NoNetwork, Wifi, Cellular }

/// <summary>How much a download may ask of the player.</summary>
public enum DownloadPriority
{
    /// <summary>Nothing: it gives up.</summary>
    Silence,
    Necessory,
    /// <summary>The player can't refuse.</summary>
    Required,
}

public enum DownloadErrorState { NoError, NoNetwork, NoCellularAuthorization, NetworkException, IOException, NoDiskSpace, UserCanceled }

/// <summary>Fetches single bundles into the folder of downloads, several at once. Each is checked before it takes its place.</summary>
public sealed partial class AssetDownloader : Script
{
    /// <summary>
    /// Once bundles of more than 10 × 1,048,576 bytes have ended, Run looks at the device again
    /// before the next one.
    /// </summary>
    const int BytesBetweenChecks = 10 << 20;
    /// <summary>
    /// A float, so that the division in Report keeps fractions: 1,572,864 bytes give 1.5.
    /// </summary>
    const float Mega = 1 << 20;

    /// <summary>Bundles come into a file; else one after the other into memory.</summary>
    public bool multiThread { get; set; } = true;
    /// <summary>What is being fetched, by its address.</summary>
    public Dictionary<string, DownloadItem> downloading { get; } = [];

    /// <summary>Bundles to be fetched, and what became of it.</summary>
    public sealed class DownloadTask
    {
        /// <summary>
        /// Measured against Course.Running, so it is a number of bundles and not of bytes.
        /// </summary>
        public int maxDLingSize { get; set; } = 20;
        public UserNetworkAuthorization netAuthorization { get; set; } = UserNetworkAuthorization.Wifi;
        public DownloadPriority priority { get; set; } = DownloadPriority.Necessory;
        public bool downloading { get; internal set; }
        public int totalSize { get; private set; }
        public int finishedSize { get; internal set; }
        /// <summary>Counts as done from the start.</summary>
        public int basedSize { get; private set; }
        public Queue<BundleVersion> todoQueue { get; private set; } = [];
        /// <summary>
        /// Null from TransforFailedsTodo until the next Run, which puts a new queue here before a
        /// download can fail.
        /// </summary>
        public Queue<BundleVersion>? failedQueue { get; internal set; } = [];
        public Action? onFinish { get; set; }
        public Action? onStart { get; set; }
        /// <summary>Megabytes that are there, and all.</summary>
        public Action<float, float>? onProcess { get; set; }
        public Action<bool, BundleVersion>? onFinishOne { get; set; }
        public Routine? runner { get; internal set; }
        public DownloadErrorState error { get; internal set; }
        public string errorMsg { get; internal set; } = "";
        public object? tag { get; set; }
        /// <summary>Anything but 0 ends it after the bundles that are being fetched.</summary>
        public int controller { get; set; }
        /// <summary>The server is told that these bundles are missing or broken here.</summary>
        public bool isRepairTask { get; set; }

        public void AddTask(BundleVersion bundle)
        {
            todoQueue.Enqueue(bundle);
            totalSize += bundle.Size;
        }

        public void AddBesedSize(BundleVersion bundle) => basedSize += bundle.Size;

        public void CleanError() => Fail(DownloadErrorState.NoError, "");

        internal void Fail(DownloadErrorState state, string text) => (error, errorMsg) = (state, text);

        /// <summary>What failed can be tried again.</summary>
        public void TransforFailedsTodo()
        {
            if (todoQueue.Count > 0)
                LogHelper.Warning("Not empty Downloads todo queue when transfor faileds to it.");
            (todoQueue, failedQueue) = (failedQueue ?? [], null);
        }
    }

    /// <summary>How far a task is.</summary>
    sealed class Course
    {
        /// <summary>
        /// Unchecked starts one above the limit, so that Run checks the device before the very
        /// first bundle.
        /// </summary>
        public int Running, Bytes, Unchecked = BytesBetweenChecks + 1;
    }

    /// <summary>
    /// The run may be over when StartRoutine returns, and has then cleared runner already. The test
    /// of Done keeps a finished routine from being stored after that.
    /// </summary>
    public void StartTask(DownloadTask task) => task.runner = StartRoutine(Run(task)) is { Done: false } runner ? runner : null;

    IEnumerator Run(DownloadTask task)
    {
        // Bytes also counts parts of bundles under way, finishedSize whole ones only. A new run
        // thus begins without the remains of failed downloads.
        var course = new Course { Bytes = task.finishedSize };
        var failed = task.failedQueue = [];
        var goesOn = true;
        task.CleanError();
        (task.downloading, task.controller) = (true, 0);
        task.onStart?.Invoke();
        while (task.todoQueue.Count > 0 || course.Running > 0)
        {
            // Yields while nothing is left to begin or enough downloads run. Once goesOn is false
            // the limit no longer matters, since the remaining bundles only move to failedQueue.
            if (task.todoQueue.Count == 0 || goesOn && course.Running > task.maxDLingSize)
            {
                Report(task, course);
                yield return null;
                continue;
            }
            var bundle = task.todoQueue.Dequeue();
            // The bundle is off the queue already, so after a cancel it must still reach
            // failedQueue below, or a retry would miss it.
            if (goesOn && task.controller != 0)
            {
                goesOn = false;
                task.Fail(DownloadErrorState.UserCanceled, "User Cancel the download task!");
            }
            // Two bundles of 6 MiB make 12, above the limit of 10, so a check comes before the
            // next one. Exactly 10 MiB is not enough.
            if (goesOn && course.Unchecked > BytesBetweenChecks)
            {
                yield return CheckDevice(task, answer => goesOn = answer);
                course.Unchecked = 0;
                if (!goesOn)
                    LogHelper.WarningFormat("===> Asset Download Aborting, because: {0}", task.errorMsg);
            }
            if (goesOn)
                Begin(task, course, bundle);
            else
                failed.Enqueue(bundle);
        }
        (task.runner, task.downloading) = (null, false);
        // runner and downloading are cleared first, so the listener meets a task that has ended
        // and finds the outcome in error and failedQueue.
        task.onFinish?.Invoke();
    }

    /// <summary>
    /// basedSize goes on both sides: with 30 MiB there beforehand, 70 to fetch and 35 received, the
    /// listener gets 65 and 100.
    /// </summary>
    static void Report(DownloadTask task, Course course) =>
        task.onProcess?.Invoke((course.Bytes + task.basedSize) / Mega, (task.totalSize + task.basedSize) / Mega);

    void Begin(DownloadTask task, Course course, BundleVersion bundle)
    {
        // Counted before the start, because the callback that takes it down again may come before
        // StartRoutine returns.
        course.Running++;
        StartRoutine(Download(bundle, (_, state, text) =>
        {
            if (state == DownloadErrorState.NoError)
                task.finishedSize += bundle.Size;
            else
            {
                task.failedQueue!.Enqueue(bundle);
                // A later failure overwrites this one, and a later success leaves it standing.
                task.Fail(state, text);
            }
            // Failed bundles count too, so that a row of failures also leads to a new check of the
            // device.
            course.Unchecked += bundle.Size;
            course.Running--;
            task.onFinishOne?.Invoke(state == DownloadErrorState.NoError, bundle);
        }, change => course.Bytes += change, task.isRepairTask));
    }

    /// <summary>Whether there is room, a network, and leave to use it. The player may be asked until that is so.</summary>
    public IEnumerator CheckDevice(DownloadTask task, Action<bool> answer)
    {
        // Each way out calls answer once, and Fail comes before a false one, since Run logs
        // errorMsg right after. A task that isn't silent gets false only by refusing cellular
        // data.
        var isSilent = task.priority == DownloadPriority.Silence;
        // Math.Max keeps a negative difference from turning into a huge ulong.
        while (PlatformUtils.GetStorageAvailaleSize() is var free && free < (ulong)Math.Max(0, task.totalSize - task.finishedSize))
        {
            if (isSilent)
            {
                task.Fail(DownloadErrorState.NoDiskSpace, "Auto Cancel the download task with low disk space, low download task priovity");
                answer(false);
                yield break;
            }
            LogHelper.Warning($"Less availale storage size :{free} required:{task.totalSize - task.finishedSize}");
            yield return Ask(1, "LessFreeStorage", "ReTryBtn", null);
        }
        while (PlatformUtils.networkReachability == (int)Reachability.None)
        {
            if (isSilent)
            {
                task.Fail(DownloadErrorState.NoNetwork, "Auto Cancel the download task in Cellular Network, low download task priovity");
                answer(false);
                yield break;
            }
            yield return Ask(1, "NetworkRequired", "ReTryBtn", null);
        }
        // Relies on the order of the enum: NoNetwork and Wifi both come before Cellular and lead
        // to the question.
        if (task.netAuthorization <= UserNetworkAuthorization.Wifi && PlatformUtils.networkReachability == (int)Reachability.Mobile)
        {
            if (isSilent)
            {
                task.Fail(DownloadErrorState.NoCellularAuthorization, "Auto Cancel the download task in Cellular Network, low download task priovity");
                answer(false);
                yield break;
            }
            var choice = 0;
            yield return Ask(task.priority == DownloadPriority.Required ? 1 : 2, "CellularAuthorationRequired", "SureBtn", chosen => choice = chosen);
            if (choice != 0)
            {
                task.Fail(DownloadErrorState.NoCellularAuthorization, "User Cancel the download task in Cellular Network");
                answer(false);
                yield break;
            }
            // Kept on the task, so that later checks and retries don't ask again.
            task.netAuthorization = UserNetworkAuthorization.Cellular;
        }
        answer(true);
    }

    /// <summary>
    /// With onChoose null the choice isn't used: the caller's loop tests the device again after the
    /// prompt.
    /// </summary>
    static IEnumerator Ask(int buttons, string text, string button, Action<int>? onChoose)
    {
        while (SystemPrompt.Current is not null) // it would count as cancelled
            yield return null;
        yield return SystemPrompt.WaitMessageBox(buttons, Config.GetUdpateLangage(text), Config.GetUdpateLangage(button), Config.GetUdpateLangage("CancleBtn"), onChoose);
    }
}
