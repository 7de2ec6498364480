namespace Vela.Client;

public static partial class ChatModule // each channel rests after a line
{
    public delegate void StartChatCD(ChatType channel, int seconds);
    public delegate void DelChatCD(ChatType channel);

    const string CHATPANELSENDBTNTIMEDOWN = "ChatPanelSendBtnTimeDown";
    const int WorldChatKind = 52; // of the role's cool-downs

    /// <summary>Seconds left, of the channels that rest.</summary>
    static readonly Dictionary<ChatType, int> timeDic = [];

    /// <summary>Called when a rest begins and then each second, with what is left of it.</summary>
    public static StartChatCD? StartChatCDCallback { get; set; }
    public static DelChatCD? DelChatCDCallback { get; set; }

    public static bool CheckTalkCD(ChatType channel) => timeDic.ContainsKey(channel);
    /// <summary>Seconds left; -1 when it doesn't rest.</summary>
    public static int GetTimeDown(ChatType channel) => timeDic.GetValueOrDefault(channel, -1);
    public static int GetTimeDown() => GetTimeDown(CurChatChannel);

    /// <summary>The player has said something.</summary>
    public static void StartSendTimeDown() => StartSendTimeDown(CurChatChannel);
    static void StartSendTimeDown(ChatType channel) => Rest(channel, RestOf(channel));

    /// <summary>The server may know of a rest from before this role came into the scene.</summary>
    public static void TakeUpWorldRest()
    {
        if (ObjectManager.mRole is { } role)
            Rest(ChatType.World, (int)MathF.Ceiling(role.skillCDData.GetWorldCDTime(WorldChatKind)));
    }

    static int RestOf(ChatType channel) => channel == ChatType.World && ObjectManager.mRole is { VipLevel: > 0 } role
        ? VipRuleData.GetCDTime((byte)Math.Min(role.VipLevel, byte.MaxValue))
        : GameConfigManager.GetIntVal($"Chat{channel}");

    static void Rest(ChatType channel, int seconds)
    {
        if (seconds < 1 || !timeDic.TryAdd(channel, seconds))
            return;
        if (!TimerManager.IsHaveTimer(CHATPANELSENDBTNTIMEDOWN))
            TimerManager.AddTimerRepeat(CHATPANELSENDBTNTIMEDOWN, 1, static _ => CountDown());
        StartChatCDCallback?.Invoke(channel, seconds);
    }

    static void CountDown()
    {
        foreach (var channel in timeDic.Keys.ToArray())
            if (--timeDic[channel] >= 0)
                StartChatCDCallback?.Invoke(channel, timeDic[channel]);
            else
            {
                timeDic.Remove(channel);
                DelChatCDCallback?.Invoke(channel);
            }
        if (timeDic.Count == 0)
            TimerManager.Destroy(CHATPANELSENDBTNTIMEDOWN);
    }

    static void ClearCoolDowns()
    {
        timeDic.Clear();
        TimerManager.Destroy(CHATPANELSENDBTNTIMEDOWN);
    }
}
