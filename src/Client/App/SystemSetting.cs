/*
 * Holds the player's choices in static fields and mirrors them in Preferences, so a getter such as
 * Music needs no look into the store. Init has to run before the values mean anything: it empties
 * the listener lists, then fills the fields from the store or from defaults. From then on a setter
 * compares first, puts a new value into field and store, and only then tells listeners or the
 * platform. Switches share Change, volumes share ChangeVoice, and the two quiet times share
 * ChangeTime, which may end in SendNoDisturb. NightPushFlag stands apart, as its value lives with
 * the platform.
 */
namespace Vela.Client;

/// <summary>
/// A saved quality is a plain number that LoadDefaultConfig casts back, from 0 for SUPER_LOW to 3
/// for HIGH. Inserting or reordering names would give saved choices another meaning.
/// </summary>
public enum GameQuality { NONE = -1, SUPER_LOW, LOW, MIDDLE, HIGH }

/// <summary>The player's settings on this device. Each change is kept at once and told to its listeners.</summary>
public static partial class SystemSetting
{
    /// <summary>
    /// These texts are the keys in the store. Changing one leaves the saved value behind under the
    /// old key, and the setting falls back to its default.
    /// </summary>
    public static readonly string StrFirst = "First", StrImageQuality = "ImageQuality", StrMusic = "Music", StrMusicVoice = "MusicVoice",
        StrSound = "Sound", StrSoundVoice = "SoundVoice", StrRoleSound = "RoleSound", StrImageEffectSwitch = "ImageEffectSwitch",
        StrScreenCount = "ScreenCount", StrCheckFps = "CheckFps", StrBlockMineTitle = "BlockMineTitle", StrBlockOtherTitle = "BlockOtherTitle",
        StrNotificationOpen = "StrNotificationOpen", StrNotificationIsNoDisturb = "StrNotificationIsNoDisturb",
        StrNotificationNoDisturbStartTime = "StrNotificationNoDisturbStartTime", StrNotificationNoDisturbEndTime = "StrNotificationNoDisturbEndTime";

    static GameQuality imageQuality = GameQuality.NONE;
    /// <summary>
    /// Before loading these hold the language's defaults: Music reads false until Init has run,
    /// although a missing key then gives true.
    /// </summary>
    static bool _first, _music, _sound, _imageEffectSwitch, _checkFps, _blockMineTitle, _blockOtherTitle, _notificationIsOpen, _noDisturbIsOpen;
    static float _musicVoice, _soundVoice;
    static int _screenCount;
    static string _noDisturbStart = "", _noDisturbEnd = "";

    /// <summary>Told with the new <see cref="GameQuality"/>.</summary>
    public static UserDelegate imageQualityCallback { get; } = new();
    public static UserDelegate musicCallback { get; } = new();
    public static UserDelegate soundCallback { get; } = new();
    /// <summary>
    /// Told with the rounded volume, which can differ from what the setter was given: 0.56 arrives
    /// as 0.6.
    /// </summary>
    public static UserDelegate musicVoiceCallback { get; } = new();
    public static UserDelegate soundVoiceCallback { get; } = new();
    /// <summary>The scene's own.</summary>
    public static Action<bool>? imageEffectSwitchCallback { get; set; }

    /// <summary>Reads all settings anew; listeners are gone.</summary>
    public static void Init()
    {
        // Listeners go first, so that none from before can hear of a change made by loading.
        Clear();
        LoadDefaultConfig();
    }

    public static void Clear()
    {
        // The lists are emptied, not replaced, so references to them stay good, but listeners must
        // register again. The single imageEffectSwitchCallback is left as it is.
        foreach (var calls in new[] { imageQualityCallback, musicCallback, soundCallback, musicVoiceCallback, soundVoiceCallback })
            calls.ClearCalls();
    }

    public static void LoadDefaultConfig()
    {
        // Switches, volumes and times go in without their public setters. What was just read is
        // thus not written back, and loading neither calls music and sound listeners nor schedules
        // or cancels notices.
        _first = Read(StrFirst, true);
        _music = Read(StrMusic, true);
        RoleSound = Read(StrRoleSound, true);
        _musicVoice = Preferences.GetFloat(StrMusicVoice, .5f);
        _sound = Read(StrSound, true);
        _soundVoice = Preferences.GetFloat(StrSoundVoice, 1);
        _imageEffectSwitch = Read(StrImageEffectSwitch, true);
        _checkFps = Read(StrCheckFps, true);
        _blockMineTitle = Read(StrBlockMineTitle, false);
        _blockOtherTitle = Read(StrBlockOtherTitle, false);
        _notificationIsOpen = Read(StrNotificationOpen, true);
        _noDisturbIsOpen = Read(StrNotificationIsNoDisturb, false);
        _noDisturbStart = Preferences.GetText(StrNotificationNoDisturbStartTime, "22:00");
        _noDisturbEnd = Preferences.GetText(StrNotificationNoDisturbEndTime, "6:00");
        var detected = DetectRenderQuality.CheckAndroid(); // also sets the limit of a frame
        // A saved quality wins over the detected one, which serves only as the default; the
        // detection has run in both cases.
        ImageQuality = (GameQuality)Preferences.GetInt(StrImageQuality, (int)detected);
        _screenCount = Preferences.GetInt(StrScreenCount, 30);
    }

    /// <summary>
    /// Switches are stored as numbers, and only 1 means on. With no key and missing = true, GetInt
    /// answers 1 and the result is true; a stored 0 gives false whatever the default.
    /// </summary>
    static bool Read(string key, bool missing) => Preferences.GetInt(key, missing ? 1 : 0) == 1;

    /// <summary>Takes and keeps a new value; false when it is the old one.</summary>
    static bool Change(ref bool field, bool value, string key)
    {
        if (field == value)
            return false;
        // The field changes before the caller tells anyone, so a listener that reads the setting
        // sees the new value, and one that sets the same value again ends at the check above.
        field = value;
        Preferences.SetInt(key, value ? 1 : 0);
        return true;
    }

    /// <summary>The game has not been started on this device before.</summary>
    public static bool First { get => _first; set => Change(ref _first, value, StrFirst); }
    /// <summary>
    /// Only loading sets this, so a new value in the store counts from the next LoadDefaultConfig
    /// on.
    /// </summary>
    public static bool RoleSound { get; private set; }
    /// <summary>The game may propose a lower quality when its pictures come too slowly.</summary>
    public static bool CheckFps { get => _checkFps; set => Change(ref _checkFps, value, StrCheckFps); }
    public static bool BlockMineTitle { get => _blockMineTitle; set => Change(ref _blockMineTitle, value, StrBlockMineTitle); }
    public static bool BlockOtherTitle { get => _blockOtherTitle; set => Change(ref _blockOtherTitle, value, StrBlockOtherTitle); }

    public static bool Music
    {
        get => _music;
        set
        {
            if (Change(ref _music, value, StrMusic))
                musicCallback.ExecuteCalls([value]);
        }
    }

    public static bool Sound
    {
        get => _sound;
        set
        {
            if (Change(ref _sound, value, StrSound))
                soundCallback.ExecuteCalls([value]);
        }
    }

    public static bool ImageEffectSwitch
    {
        get => _imageEffectSwitch;
        set
        {
            if (Change(ref _imageEffectSwitch, value, StrImageEffectSwitch))
                imageEffectSwitchCallback?.Invoke(value);
        }
    }

    /// <summary>From 0 to 1 in steps of a tenth.</summary>
    public static float MusicVoice { get => _musicVoice; set => ChangeVoice(ref _musicVoice, value, StrMusicVoice, musicVoiceCallback); }
    /// <inheritdoc cref="MusicVoice"/>
    public static float SoundVoice { get => _soundVoice; set => ChangeVoice(ref _soundVoice, value, StrSoundVoice, soundVoiceCallback); }

    static void ChangeVoice(ref float field, float value, string key, UserDelegate calls)
    {
        // The pattern also turns away NaN, which a test for "below 0 or above 1" would let
        // through.
        if (value is not (>= 0 and <= 1))
            return;
        value = MathF.Round(value, 1);
        // Tenths are not exact as floats, so neighbouring steps may differ by slightly less than
        // 0.1; the limit of .09 still tells them apart. From 0.5, a value of 0.54 rounds to 0.5
        // and changes nothing, while 0.56 rounds to 0.6 and is kept.
        if (MathF.Abs(field - value) <= .09f)
            return;
        field = value;
        Preferences.SetFloat(key, value);
        calls.ExecuteCalls([value]);
    }

    /// <summary>How many other players are shown.</summary>
    public static int ScreenCount
    {
        get => _screenCount;
        set
        {
            if (_screenCount == value)
                return;
            _screenCount = value;
            Preferences.SetInt(StrScreenCount, value);
        }
    }

    public static bool NotificationIsOpen
    {
        get => _notificationIsOpen;
        set
        {
            if (!Change(ref _notificationIsOpen, value, StrNotificationOpen))
                return;
            // Reached only on a real change, so setting true twice does not schedule the list or
            // show the startup setting again.
            if (value)
            {
                NotificationManager.GetInstance().SetNotifications(Config.mNotificationList);
                PlatformUtils.showAutoStartupSetting();
            }
            else
                PlatformUtils.cancelAllNotifications();
        }
    }

    /// <summary>No notices between two moments of each day.</summary>
    public static bool NotificationNoDisturbIsOpen
    {
        get => _noDisturbIsOpen;
        set
        {
            if (Change(ref _noDisturbIsOpen, value, StrNotificationIsNoDisturb))
                SendNoDisturb();
        }
    }

    public static string NotificationNoDisturbStartTime { get => _noDisturbStart; set => ChangeTime(ref _noDisturbStart, value, StrNotificationNoDisturbStartTime); }
    public static string NotificationNoDisturbEndTime { get => _noDisturbEnd; set => ChangeTime(ref _noDisturbEnd, value, StrNotificationNoDisturbEndTime); }

    static void ChangeTime(ref string field, string value, string key)
    {
        if (field == value)
            return;
        field = value;
        Preferences.SetText(key, value);
        // While the quiet time is off, the new text is only kept; switching it on later sends both
        // times. While it is on, changing start and end one after the other sends twice, the first
        // time with the new start and the old end.
        if (_noDisturbIsOpen)
            SendNoDisturb();
    }

    internal static void SendNoDisturb()
    {
        // Sends the present state as a whole, whichever setting changed. The times are not put in
        // order: with the defaults, 22:00 and 6:00, the start is later in the day than the end.
        if (_noDisturbIsOpen)
            PlatformUtils.addNoDisturbEveryday(UtilTools.GetTotleSecondsByTime(_noDisturbStart), UtilTools.GetTotleSecondsByTime(_noDisturbEnd));
        else
            PlatformUtils.removeAllNoDisturbEveryday();
    }

    public static bool NightPushFlag
    {
        // No field or key is kept here: each read asks the platform, and each write goes to it
        // even when the value is the same.
        get => PlatformUtils.GetPushFlagNight();
        set => PlatformUtils.UpdatePushFlags(day: true, value);
    }
}
