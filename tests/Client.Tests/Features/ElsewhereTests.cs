using System.Text.Json;

namespace Vela.Client.Tests.Features;

/// <summary>Pages beside a server of the test's own, which may have other tables and other texts.</summary>
public abstract class ElsewhereTests : OwnServerTests
{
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

    /// <summary>The table is empty for a moment, and then all its rows come anew.</summary>
    private protected void Renew(string record, double secondsBetween = 0) => Tell(() =>
    {
        var (messages, table) = (ServerRole.World.Messages, Record(record));
        ServerRole.Send(messages.Clear(ServerRole.Object, table));
        _game.Run(secondsBetween);
        ServerRole.Send(messages.Table(ServerRole.Object, table));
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

    private protected void Press(PanelLogic panel, string button) => Press(panel.uiComBind!.Get<Button>(button));

    private protected void SayYes() => Press(Shown<SystemPrompt>().EnterButton);

    private protected static string TextOf(PanelLogic panel, string name) => panel.uiComBind!.Get<Text>(name)!.text;

    /// <summary>What stands in a row that is in sight.</summary>
    private protected static UICommonBind Row(UICommonBind names, string list, int index = 0) => names.Get<LoopList>(list)!.CellAt(index)!.Get<UICommonBind>()!;
}
