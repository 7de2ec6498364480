namespace Vela.Client.Tests.World;

public class NearbyTests
{
    SceneStage _game = null!;
    CRoleObject _role = null!;
    readonly List<string> _told = [];

    [SetUp]
    public void Enter()
    {
        _game = new();
        _role = _game.Enter();
        _game.RunUntil(() => _role.IsRoleReady && !CheckPosManager.IsLoadingShown);
        CheckPosManager.Clear();
        _told.Clear();
    }

    [TearDown]
    public void Leave() => _game.Dispose();

    CheckPos Near(string who, float x) => new(_role.Position with { X = x }, check => _told.Add($"{who} {check.isEnter}"), 5, null);

    void Go(float x)
    {
        _role.mDynamicUnit!.OnLocation(new(x, 0, 0), 0);
        _game.Run(.7f);
    }

    [Test]
    public void APlaceTellsWhenTheRoleComesAndGoes()
    {
        CheckPosManager.Add(Near("here", 0));
        CheckPosManager.Add(Near("there", 12));
        Go(12);
        Go(6);
        Assert.That(_told, Is.EqualTo(new[] { "here True", "here False", "there True", "there False" }));
    }

    [Test]
    public void WhoeverIsToldMayForgetOtherPlaces()
    {
        var second = Near("second", 12);
        CheckPosManager.Add(new(new(12, _role.Position.Y, 0), _ => CheckPosManager.Remove(second), 5, null));
        CheckPosManager.Add(second);
        CheckPosManager.Add(Near("third", 12));
        Go(12);
        Assert.That(_told, Is.EqualTo(new[] { "third True" }));
    }

    [Test]
    public void AButtonStaysWhileSomebodyElseOffersTheSame()
    {
        var button = () => _role.mPlayerMainPanel!.sceneObject.FindRecursively("InteractiveParent")!.transform.GetChild(0).sceneObject;
        _role.AddNpcDialogChecks(600101, new(0, 0, 0), PlayerMainPanel.DialogIcon, 11, "", 5, false);
        _role.AddNpcDialogChecks(600102, new(4, 0, 0), PlayerMainPanel.DialogIcon, 11, "", 5, false);
        _role.RemoveNpcDialog(600102, "");
        Assert.That(button().activeSelf, Is.True);
        _role.RemoveNpcDialog(600101, "");
        Assert.That(button().activeSelf, Is.False);
    }

    [Test]
    public void LinesThatWereNotChosenBecomeMoreLikely()
    {
        int[] weights = [1, 1, 999];
        var chosen = CNpcTalk.Choose(weights);
        int[] expected = [2, 2, 1];
        expected[chosen] = chosen == 2 ? 999 : 1;
        Assert.That(weights, Is.EqualTo(expected));
    }
}
