using System.Globalization;
using System.Text.Json;
using Vela.Server.Protocol;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Login;

/// <summary>
/// Each test begins with Ann in the meadow, and is the server itself: it hears what she asks, and tells her what it likes, in any order, and from other tables. The sample server only lets her in, and says nothing more.
/// </summary>
public abstract class OwnServerTests : InWorldTests
{
    /// <summary>What the client has asked, each as "CLIENT_CUSTOMMSG_TEAM [1, 501]".</summary>
    private protected List<string> Asked { get; } = [];

    /// <summary>Those that begin so, in their order.</summary>
    private protected string[] AskedFor(string start) => [.. Asked.Where(asked => asked.StartsWith(start, StringComparison.Ordinal))];

    private protected int Times(string start) => AskedFor(start).Length;

    private protected sealed override ServerSettings Settings => new() { ListPort = 0, Answer = Hear };

    void Hear(Player player, int command, ValueList arguments)
    {
        Asked.Add($"{(CustomHeader)command} [{string.Join(", ", Enumerable.Range(0, arguments.GetCount()).Select(index => Text(arguments.GetValue(index)!)))}]");
        Answer((CustomHeader)command, arguments);
    }

    static string Text(Value value) => value.ValueType switch
    {
        VarType.VT_BOOL => value.GetBool().ToString(),
        VarType.VT_INT32 => value.GetInt32().ToString(),
        VarType.VT_INT64 => value.GetInt64().ToString(),
        VarType.VT_F32 => value.GetFloat().ToString(CultureInfo.InvariantCulture),
        VarType.VT_F64 => value.GetDouble().ToString(CultureInfo.InvariantCulture),
        VarType.VT_STRING => value.GetString(),
        VarType.VT_WIDESTR => value.GetWideStr(),
        VarType.VT_OBJECT => value.GetObject().ToString(),
        var other => other.ToString(),
    };

    /// <summary>For tests that answer at once. The arguments are good during the call.</summary>
    private protected virtual void Answer(CustomHeader command, ValueList arguments) { }

    public sealed override void EnterWorld()
    {
        base.EnterWorld();
        foreach (var isThere in new[] { true, false }) // the film with which the game begins
            _game.RunUntil(() => UIManager.HasPanel<CGPanel>() == isThere, seconds: 60);
        Asked.Clear();
    }

    /// <summary>A feature's message, and time to hear it.</summary>
    private protected void Say(CallbackDefine command, params Args arguments)
    {
        ServerRole.SendCustom(command, arguments);
        _game.Run(.3);
    }

    /// <summary>Changes a property, a record or a container, and gives time to hear of it.</summary>
    private protected void Tell(Action change)
    {
        change();
        _game.Run(.3);
    }

    /// <summary>What time it is there.</summary>
    private protected void TellTime() => Say(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME, ServerRole.World.Milliseconds / 1000, ServerRole.World.Milliseconds);

    /// <summary>The role's properties once more, though nothing has changed.</summary>
    private protected void TellAgain(params ReadOnlySpan<string> properties)
    {
        foreach (var property in properties)
            ServerRole.Send(_game.Server.World.Messages.Property(ServerRole.Object, property));
        _game.Run(.3);
    }

    /// <summary>Functions of the game, which the role has from now on.</summary>
    private protected void Open(params CRoleObject.AFMFunction[] functions) => Tell(() =>
    {
        foreach (var function in functions)
            Record(ActivatyFunctionRecord).AddRow((int)function);
    });

    private protected T Show<T>(params Args parameters) where T : PanelLogic
    {
        UIManager.CreatePanel<T>(true, parameters);
        return Shown<T>();
    }

    /// <summary>A panel that opens by itself, or has just been opened.</summary>
    private protected T Shown<T>() where T : PanelLogic
    {
        _game.RunUntil(static () => UIManager.GetPanelScript<T>() is { isShowing: true });
        _game.Run(1);
        return UIManager.GetPanelScript<T>()!;
    }

    /// <summary>A reward is told, or waits for that.</summary>
    private protected static bool IsRewardTold => Notices.Has(nameof(RewardPanel));

    private protected void CloseReward()
    {
        Shown<RewardPanel>().HideSelf();
        _game.Run(1);
    }

    private protected GameTable Record(string name) => ServerRole.Record(name);

    /// <summary>The table has this row, and no other.</summary>
    private protected void Rewrite(string record, params object[] row) => Tell(() =>
    {
        Record(record).Clear();
        Record(record).AddRow(row);
    });

    private protected void Have(MoneyRecordData.CapitalType money, long amount) => Tell(() => Record(MoneyDataRecordId).AddRow(0, (int)money, amount));

    private protected void Befriend(string name, bool isHere = true) => Tell(() => Record(FriendMemRecordId).AddRow(name, name, 40, 1, 1, 100, "", isHere ? 1 : 0, 0L, 0, 0, 0, 0, 0, 0, 0,
        (int)FriendRelation.FRIEND_RELATION_DOUBLE, "", 0L, 0, 0, "", 0, "", ""));

    /// <summary>Each comes into the role's team. The first one leads it.</summary>
    private protected void Join(params string[] names) => Tell(() =>
    {
        var team = Record(TeamRecordName);
        ServerRole.Object.Set("TeamID", 7);
        foreach (var name in names)
            team.AddRow(name, name, 12, 1, 1, 100, 0L, team.GetRowCount() == 0 ? 1 : 0, GameSceneManager.sceneID, "", 100L, "", 100L, 0, 0, 0, 1, Role.Position.X, Role.Position.Z, 0, 0, 0, Role.curBranchNo, "");
    });

    /// <summary>A container of the role's, such as the bag. The client hears of a new one at once.</summary>
    private protected Container View(int id, int capacity = 0)
    {
        var isNew = ServerRole.Containers.All(container => container.Id != id);
        var view = ServerRole.GetContainer(id, capacity);
        if (isNew)
            foreach (var message in _game.Server.World.Messages.Whole(view.View))
                ServerRole.Send(message);
        return view;
    }

    /// <summary>A thing in one of them.</summary>
    private protected void Add(int view, int place, string id, string kind, params (string Name, int Value)[] more) => Tell(() => View(view, 100).Add(place, thing =>
    {
        thing.Set("UniqueID", id);
        thing.Set("Config", kind);
        thing.Set("Amount", 1);
        foreach (var (name, value) in more)
            thing.Set(name, value);
    }));

    /// <summary>The table is empty for a moment, and then all its rows come anew.</summary>
    private protected void Renew(string record, double secondsBetween = 0) => Tell(() =>
    {
        var (messages, table) = (ServerRole.World.Messages, Record(record));
        ServerRole.Send(messages.Clear(ServerRole.Object, table));
        _game.Run(secondsBetween);
        ServerRole.Send(messages.Table(ServerRole.Object, table));
    });

    /// <summary>A thing goes, and comes again at once.</summary>
    private protected void Renew(Container view, int place) => Tell(() =>
    {
        var same = Container.CopyOf(view[place]!);
        view.Remove(view[place]!);
        view.Add(place, same);
    });

    private protected void Travel(int scene)
    {
        Do($"scene {scene}");
        _game.RunUntil(() => GameSceneManager.sceneID == scene && Role is { IsRoleReady: true }, seconds: 60);
    }

    private protected void Press(Button? button)
    {
        button!.onClick.Raise();
        _game.Run(.6);
    }

    private protected void Press(UIBase panel, string button) => Press(ButtonOf(panel, button));

    private protected static Button ButtonOf(UIBase panel, string name) => panel.sceneObject.FindRecursively(name)!.Get<Button>()!;

    /// <summary>What the player is being asked.</summary>
    private protected static string Question => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true } box ? box.uiComBind!.Get<Text>("content")!.text : "";

    private protected void SayYes() => Press(Shown<SystemPrompt>().EnterButton);

    private protected static string TextOf(PanelLogic panel, string name) => panel.uiComBind!.Get<Text>(name)!.text;

    /// <summary>What stands in a row that is in sight.</summary>
    private protected static UICommonBind Row(UICommonBind names, string list, int index = 0) => names.Get<LoopList>(list)!.CellAt(index)!.Get<UICommonBind>()!;

    // Other tables

    readonly Stack<Action> _undo = [];

    /// <summary>Another table until the end of the test.</summary>
    private protected void Replace<T>(string json) where T : TemplateData, new()
    {
        var ours = TemplateManager.GetTemplateData<T>()!;
        _undo.Push(() => TemplateManager.Add(ours));
        TestTables.Load<T>(json);
    }

    /// <summary>Another value in a row until then.</summary>
    private protected void Alter<T>(T before, T now, Action<T> set)
    {
        _undo.Push(() => set(before));
        set(now);
    }

    /// <summary>Other words for some texts. Those of common ones are known without their kind.</summary>
    private protected void Reword(params (string Key, string Text)[] texts)
    {
        var all = TextManager.GetAllNameString();
        foreach (var (key, text) in texts)
            all[all.ContainsKey(key) ? key : "CommonLocal" + key] = text;
        Replace<LocalStringData>(JsonSerializer.Serialize(all.Select(static text => new[] { text.Key, text.Value }).Prepend(["ID", "Name"])));
    }

    [TearDown]
    public void RestoreTables()
    {
        while (_undo.TryPop(out var step))
            step();
    }
}
