using System.Reflection;
using FnCallBack = Vela.Client.Core.TIntCallback<Vela.Client.Core.ValueList>.FnCallBack;

namespace Vela.Client;

/// <summary>Binds the server's commands to their handlers for as long as the player's role exists.</summary>
public static partial class ServerCustom
{
    internal readonly record struct Reply(int Id, int? Sub, int Order, MethodInfo Handler);

    /// <summary>All methods with the mark, those of a shared command in their order.</summary>
    internal static readonly Reply[] Replies = Find(typeof(ServerCustom).Assembly.GetTypes());

    internal static Reply[] Find(IEnumerable<Type> owners) =>
    [
        .. from owner in owners
           from method in owner.GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly)
           where method.IsDefined(typeof(ReplyAttribute), inherit: false)
           where Fits(method)
           from reply in method.GetCustomAttributes<ReplyAttribute>()
           orderby reply.Order
           select new Reply((int)reply.Id, reply.Sub, reply.Order, method),
    ];

    /// <summary>One that can't be called must not keep the others from being heard.</summary>
    static bool Fits(MethodInfo method)
    {
        var isOfRole = !method.IsStatic && method.DeclaringType == typeof(CRoleObject);
        if ((method.IsStatic || isOfRole) && Delegate.CreateDelegate(typeof(FnCallBack), firstArgument: null, method, throwOnBindFailure: false) is not null)
            return true;
        LogHelper.Error($"[Net] {method.DeclaringType!.Name}.{method.Name} hears no reply: it must be static, or one of CRoleObject, and take (int id, ValueList args, object? context)");
        return false;
    }

    static readonly List<(int id, FnCallBack callback)> _bound = [];

    static IGameCore Core => Instance.Get<Game>()!.GetCore();

    /// <summary>The role is there: its handlers listen from now on.</summary>
    public static void RegistRoleCallBack()
    {
        UnRegistRoleCallBack(); // a role that went with its scene said no farewell
        foreach (var reply in Replies)
        {
            var callback = reply.Handler.CreateDelegate<FnCallBack>(reply.Handler.IsStatic ? null : ObjectManager.mRole);
            if (reply.Sub is { } sub)
                callback = OnlyFor(sub, callback);
            Core.SetMainCustomListener(reply.Id, callback, null);
            _bound.Add((reply.Id, callback));
        }
    }

    /// <summary>Where a server says nothing, that is 0.</summary>
    static FnCallBack OnlyFor(int sub, FnCallBack callback) => (id, args, context) =>
    {
        if ((args.GetCount() == 0 || args.GetType(0) == VarType.VT_INT32) && args.GetInt32(0, 0) == sub)
            callback(id, args, context);
    };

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
        UIManager.CreatePanel<CampChoosePanel>();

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
