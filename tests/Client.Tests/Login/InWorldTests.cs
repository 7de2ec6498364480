using NUnit.Framework.Interfaces;

namespace Vela.Client.Tests.Login;

/// <summary>This test, or each of this class, changes nothing that others see: the next one goes on with its role.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
sealed class ChangesNothingAttribute : PropertyAttribute
{
    internal const string Key = "ChangesNothing";
    public ChangesNothingAttribute() : base(Key, 1) { }
}

/// <summary>Each test begins with Ann in the meadow, and the sample server at the other end.</summary>
public abstract class InWorldTests
{
    private protected LoginGame _game = null!;
    bool _goesOn;

    private protected virtual ServerSettings? Settings => null;
    private protected static CRoleObject Role => ObjectManager.mRole!;
    private protected static PlayerMainPanel Main => UIManager.GetPanelScript<PlayerMainPanel>()!;
    private protected Player ServerRole => _game.Server.World.Players.Single(static player => player.HasClient);

    /// <summary>A line for the server's console, and time for what comes of it.</summary>
    private protected void Do(string line, double seconds = .5)
    {
        _game.Server.World.Console.Run(line, ServerRole);
        _game.Run(seconds);
    }

    /// <summary>A request, and time for its answer.</summary>
    private protected void Do(Action request, double seconds = .5)
    {
        request();
        _game.Run(seconds);
    }

    /// <summary>First the line, if there is one, then a request.</summary>
    private protected void Do(string? line, Action request)
    {
        if (line is not null)
            _game.Server.World.Console.Run(line, ServerRole);
        request();
        _game.Run(.5);
    }

    [SetUp]
    public virtual void EnterWorld()
    {
        if (_goesOn)
            return;
        _game = new LoginGame(Settings, goesOn: true);
        _game.EnterWorld("ann", "Ann");
        _game.RunUntil(() => Role is { IsRoleReady: true });
    }

    [TearDown]
    public void LeaveWorld()
    {
        var test = TestContext.CurrentContext;
        _goesOn = test.Result.Outcome.Status != TestStatus.Failed && test.Test.AllPropertyValues(ChangesNothingAttribute.Key).Any();
        if (_goesOn)
            _game.LookForErrors();
        else
            _game.Dispose();
    }

    [OneTimeTearDown]
    public void LeaveForGood()
    {
        if (_goesOn)
            _game.Dispose();
    }
}
