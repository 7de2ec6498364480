/*
 * Opens functions with different times on a stepped clock and checks which stay active. The
 * manager's state is static, so the test calls Init before and after, and TearDown brings back the
 * real clock even if an assertion fails.
 */
using static Vela.Client.FastFunctionManager;

namespace Vela.Client.Tests.Features;

public class FastFunctionTests
{
    [TearDown]
    public void Live() => Clock.UseRealTime();

    [Test]
    public void ShortCutsGoWhenTheirTimeIsUp()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        Init();
        SetFunctionOpenOrClose(FunctionType.GIFT, 0);
        SetFunctionOpenOrClose(FunctionType.TEAM, -1);
        SetFunctionOpenOrClose(FunctionType.DINNER, 30);
        var heard = new List<object?>();
        AddFunctionPromptCallback(args => heard.Add(args![0]));
        Assert.That(heard, Is.EqualTo(new[] { FunctionType.GIFT, FunctionType.TEAM, FunctionType.DINNER }));

        // TEAM with -1 is not active, and GIFT with 0 outlasts the 30 that ends DINNER.
        Assert.That(Active(), Is.EqualTo(new[] { FunctionType.DINNER, FunctionType.GIFT }));
        Clock.Step(30);
        Assert.That(Active(), Is.EqualTo(new[] { FunctionType.GIFT }));
        Init();
    }

    static IEnumerable<FunctionType> Active() => Enum.GetValues<FunctionType>().Where(GetFunctionActive);
}
