using Vela.Client.Tests.Login;
using Vela.Server;
using static Vela.Client.CRoleObject.AFMFunction;

namespace Vela.Client.Tests.Features;

/// <summary>The server opens functions as their rows say.</summary>
public class FunctionTests : InWorldTests
{
    const int Welcome = 100101, AfterTask = 1;

    void Say(string line)
    {
        _game.Server.World.Console.Run(line);
        _game.Run(.2);
    }

    static bool IsOpen(CRoleObject.AFMFunction function) => Role.CheckFuncActivity(function, showTip: false);

    [Test]
    public void AFunctionOpensAtItsLevelOrAfterItsTask()
    {
        var row = TemplateManager.GetTemplateData<ActivateFunctionData>()!.GetTemplate((int)AFM_SMELT)!;
        var before = (row.Type, row.Value);
        try
        {
            (row.Type, row.Value) = (AfterTask, Welcome);
            Assert.That((IsOpen(AFM_SHOP), IsOpen(AFM_WING_FUNCTION), IsOpen(AFM_SMELT), IsOpen(AFM_BAPTISE)), Is.EqualTo((true, false, false, false)));
            Say("level 4");
            Assert.That(IsOpen(AFM_WING_FUNCTION), Is.False);
            Say("level 100");
            Assert.That((IsOpen(AFM_WING_FUNCTION), ServerRole.Object.Int("Wing") != 0, IsOpen(AFM_SMELT), IsOpen(AFM_BAPTISE)), Is.EqualTo((true, true, false, false)));
            Say($"task {Welcome}");
            Assert.That(IsOpen(AFM_SMELT), Is.False);
            Say($"finish {Welcome}"); // the client hands it in by itself
            Assert.That(IsOpen(AFM_SMELT));
        }
        finally
        {
            (row.Type, row.Value) = before;
        }
    }
}
