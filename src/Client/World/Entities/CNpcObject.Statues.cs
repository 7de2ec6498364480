/*
 * Shows two effects at the statue of a figure ranked first to third, and uses tickets to drop
 * those that are ready only after the rank has changed.
 */
namespace Vela.Client;

public partial class CNpcObject // statues of the best
{
    /// <summary>What shines around the first three, and on them.</summary>
    static readonly (int Around, int On)[] RankEffects = [(9012, 32466), (9013, 32467), (9014, 32468)];

    readonly SceneObject?[] _rankEffects = new SceneObject?[2];
    readonly Ticket?[] _rankTickets = new Ticket?[2];

    /// <summary>The place of whom the statue shows, 1 for the best.</summary>
    public int worshipRank;

    void OnPropWorshipRankChange()
    {
        Read("RankValue", ref worshipRank);
        // Comes before the range check, so falling from 3 to 4 clears the old effects. Rank 2 then
        // takes entry 1: 9013 around, 32467 on.
        HideRank();
        if (worshipRank < 1 || worshipRank > RankEffects.Length)
            return;
        var (around, on) = RankEffects[worshipRank - 1];
        ShowRank(0, around);
        ShowRank(1, on);
    }

    void ShowRank(int place, int effect)
    {
        var ticket = Ticket.Renew(ref _rankTickets[place]);
        Effects.CreateEffect(effect, mVisualTrans.Alive()?.sceneObject, Position, hasWeight: false, shown =>
        {
            // HideRank may have closed the ticket in the meantime; the effect is then destroyed
            // instead of kept.
            if (ticket.Take())
                _rankEffects[place] = shown;
            else
                Effects.DestroyEffect(effect, shown);
        }, this);
    }

    void HideRank()
    {
        for (var place = 0; place < _rankEffects.Length; place++)
        {
            _rankTickets[place]?.Close();
            Effects.DestroyEffect(0, _rankEffects[place]);
            _rankEffects[place] = null;
        }
    }
}
