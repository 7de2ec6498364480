namespace Vela.Client;

/// <summary>How much it tires to beat somebody.</summary>
public sealed class KillNpcFagTpl : ITemplate<int>
{
    /// <summary>A kind of NPC.</summary>
    public int ID;
    public int ConsumeFag;

    public int GetKey() => ID;
}

public sealed class KillNpcFagData : TemplateDict<int, KillNpcFagTpl>
{
    public static KillNpcFagTpl? GetTpl(int id) => TemplateManager.GetTemplateData<KillNpcFagData>()?.GetTemplate(id, allowNull: true);
}
