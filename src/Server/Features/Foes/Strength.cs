namespace Vela.Server;

public partial class Player // the strength that some foes take from whoever beats them
{
    const string Strength = "AbyssFag";

    [NewDay]
    void Rest() => Object.Set(Strength, Constant("NorthAbyssMaxFag"));

    /// <summary>False when the role is too tired to carry off what this foe leaves.</summary>
    bool SpendStrengthOn(Npc loser)
    {
        const int spent = 612015, tooTired = 612016;
        if (World.Tables.Get<KillNpcFagData>().GetTemplate(loser.Kind.ID, allowNull: true) is not { ConsumeFag: > 0 and var cost })
            return true;
        var left = Object.Int(Strength) - cost;
        if (left < 0)
        {
            Notify(tooTired);
            return false;
        }
        Object.Set(Strength, left);
        Notify(spent, cost, left);
        return true;
    }
}
