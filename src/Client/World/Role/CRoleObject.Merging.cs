namespace Vela.Client;

public partial class CRoleObject // its skins are merged into one, which is seen through walls
{
    /// <summary>What of the merged figure each part becomes. Weapons hang on a figure and are no skins of it: their place is the face's.</summary>
    static readonly (AssemblerControl.AssembleElement Element, string Part)[] Merged =
        [(AssemblerControl.AssembleElement.Hair, "Head"), (AssemblerControl.AssembleElement.Body, "Body"), (AssemblerControl.AssembleElement.Face, "Weapon")];

    Ticket? _merging;

    /// <summary>Others share their parts with each other, and are drawn together: only the own role is merged.</summary>
    protected override void OnSkinsReady()
    {
        _merging?.Close();
        if (mFBX.Alive() is not { } model || model.Get<Avatar>() is not { } avatar)
            return;
        var paths = Array.ConvertAll(Merged, merged => PathOf(avatar.GetPart((byte)merged.Element)));
        if (Array.IndexOf(paths, null) < 0)
            Merge(model, paths!, Ticket.Renew(ref _merging));
    }

    /// <summary>A skin with an effect of its own must stay by itself.</summary>
    static string? PathOf(Avatar.Part? part) => part is { isBind: true, effectId: "" } ? SkinMeshInfoSet.PathOf(part.resId) : null;

    void Merge(SceneObject model, string[] paths, Ticket ticket)
    {
        var sets = new SkinMeshInfoSet?[paths.Length];
        var waiting = paths.Length;
        for (var i = 0; i < paths.Length; i++)
        {
            var at = i;
            AssetManager.LoadAsync(paths[i], AssetManager.TYPERES.ETE_ACTION, args =>
            {
                sets[at] = args?[0] as SkinMeshInfoSet;
                if (--waiting > 0)
                    return;
                if (ticket.Take() && model == mFBX && Array.TrueForAll(sets, static set => set != null))
                    Combine(model, sets);
                else
                    foreach (var set in sets)
                        AssetManager.Unload(set);
            });
        }
    }

    void Combine(SceneObject model, SkinMeshInfoSet?[] sets)
    {
        if (model.Get<CharacterCombineCustom>() is not { } combiner)
        {
            combiner = model.Add<CharacterCombineCustom>();
            combiner.SaveBoneNames(model.transform);
        }
        combiner.DeleteCombine(real: true);
        combiner.FindSkins();
        for (var i = 0; i < sets.Length; i++)
            combiner.ChangeSkinMesh(sets[i], Merged[i].Part);
        combiner.Combine(CharacterCombineCustom.RoleTypeForCombine.MainRole, OnMerged);
    }

    void OnMerged()
    {
        GetFBXSkinnedMeshRenderer();
        OnLookChanged();
    }
}
