using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>
/// What an entity wears, or soon will: for each kind of part the resource that was asked for last. It is forgotten with the
/// model, so that the next model is dressed anew.
/// </summary>
public sealed class Outfit
{
    /// <summary>The model that wears all the rest.</summary>
    public const AssembleElement Skeleton = AssembleElement.Falun + 1;

    readonly (ushort Id, Ticket? Ticket)[] _kinds = new (ushort, Ticket?)[(int)Skeleton + 1];

    /// <summary>0 for none.</summary>
    public ushort this[AssembleElement kind] => _kinds[(int)kind].Id;

    /// <summary>It is to wear this from now on. None when it does already, or waits for it.</summary>
    public Ticket? Ask(AssembleElement kind, ushort id)
    {
        ref var worn = ref _kinds[(int)kind];
        if (worn.Id == id)
            return null;
        worn.Id = id;
        return Ticket.Renew(ref worn.Ticket);
    }

    public void Forget(AssembleElement kind)
    {
        ref var worn = ref _kinds[(int)kind];
        worn.Ticket?.Close();
        worn = default;
    }

    public void Forget()
    {
        for (var kind = AssembleElement.Hair; kind <= Skeleton; kind++)
            Forget(kind);
    }
}
