namespace Vela.Client;

public abstract partial class UIBase
{
    /// <summary>Shows an effect of the layout from its beginning, also one that has played already.</summary>
    protected static void Replay(SceneObject effect)
    {
        effect.SetActive(false);
        effect.SetActive(true);
        var moves = new List<UITweener>();
        effect.GetAll(moves, children: true, inactive: true);
        foreach (var move in moves)
        {
            move.ResetToBeginning();
            move.PlayForward();
        }
    }
}
