using System.Reflection;
using Vela.Client.Core;
using FnCallBack = Vela.Client.Core.TIntCallback<Vela.Client.Core.ValueList>.FnCallBack;

namespace Vela.Client;

/// <summary>Binds the server's commands to their handlers for as long as the player's role exists.</summary>
public static partial class ServerCustom
{
    internal readonly record struct Reply(int Id, int Order, MethodInfo Handler);

    /// <summary>All methods with the mark, those of a shared command in their order.</summary>
    internal static readonly Reply[] Replies =
    [
        .. new[] { typeof(ServerCustom), typeof(MessageHandler), typeof(CRoleObject) }
            .SelectMany(owner => owner.GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            .Select(method => (method, reply: method.GetCustomAttribute<ReplyAttribute>()))
            .Where(marked => marked.reply != null)
            .Select(marked => new Reply((int)marked.reply!.Id, marked.reply.Order, marked.method))
            .OrderBy(reply => reply.Order),
    ];

    static readonly List<(int id, FnCallBack callback)> _bound = [];

    static IGameCore Core => Instance.Get<Game>()!.GetCore();

    /// <summary>The role is there: its handlers listen from now on.</summary>
    public static void RegistRoleCallBack()
    {
        UnRegistRoleCallBack(); // a role that went with its scene said no farewell
        foreach (var reply in Replies)
        {
            var callback = reply.Handler.CreateDelegate<FnCallBack>(reply.Handler.IsStatic ? null : ObjectManager.mRole);
            Core.SetMainCustomListener(reply.Id, callback, null);
            _bound.Add((reply.Id, callback));
        }
    }

    public static void UnRegistRoleCallBack()
    {
        foreach (var (id, callback) in _bound)
            Core.RemoveMainCustomListener(id, callback);
        _bound.Clear();
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME)]
    static void on_Server_Time(int id, ValueList args, object? context)
    {
        UtilTools.CorrectLocalTime(args.GetInt64(0, 0), args.GetInt64(1, 0));
        Instance.Get<VirtualKeyControl>()!.SynTimeCallBack();
    }

    /// <summary>The server says only that things came: which, says the first reward of the data.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GET_ITEM)]
    static void OnGetItems(int id, ValueList args, object? context) =>
        RewardPanel.ShowAward(bTask: false, "", UtilsItem.ConvertToList(awardId: 0, 1, 1, 1, 1));

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SELECT_CAMP)]
    static void OnMsgSelectCamp(int id, ValueList args, object? context) =>
        UIManager.CreatePanel("CampChoosePanel", isShow: true, isHud: false, showParams: null);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD_PRESENT)]
    static void OnShowGift(int id, ValueList args, object? context)
    {
        if (args.GetCount() == 6)
            FastFunctionManager.SetFunctionOpenOrClose(FastFunctionManager.FunctionType.GIFT, args.GetInt32(0, 0) == 1 ? 0 : -1);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PK_MODEL)]
    static void DecreaseCrimeCallBack(int id, ValueList args, object? context) =>
        LogHelper.Debug($"DecreaseCrimeCallBack:{args.GetInt32(0, 0)}");
}
