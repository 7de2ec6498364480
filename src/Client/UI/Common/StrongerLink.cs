namespace Vela.Client;

/// <summary>A button that leads to a function of the game.</summary>
public class StrongerLink : Script
{
    /// <summary>The number of a row of <see cref="FuncRecData"/>.</summary>
    [Authored] public int linkID { get; set; }

    protected override void Created() => Get<Button>()?.onClick.Add(OnClick);

    public void OnClick() => ObjectManager.mRole?.GoToEvent((FuncRecType)linkID);
}
