namespace Vela.Client;

/// <summary>What one of a property is worth in a fight.</summary>
public sealed class RoleBattleAbilityValueTpl : ITemplate<string>
{
    /// <summary>The property.</summary>
    public string ID = "";
    public float Rate;

    public string GetKey() => ID;
}

public sealed class RoleBattleAbilityValueClientData : TemplateDict<string, RoleBattleAbilityValueTpl>;
