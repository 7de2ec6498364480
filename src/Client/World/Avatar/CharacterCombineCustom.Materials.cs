/*
 * Makes and fills the materials with which a merged figure is drawn. LoadMaterial fetches the
 * material of each skin, and Take sorts them into body, hair and weapon; when the needed ones are
 * there, SetMatData copies their values into the shared material and the merge can finish. SetMats
 * chooses the list for the renderer by effectType, and ChangeToFadeMat switches that type on a
 * finished figure. The copying rests on one naming rule: the body's property keeps its name, the
 * hair's gets "1" and the weapon's "2".
 */
namespace Vela.Client;

public sealed partial class CharacterCombineCustom // the materials: one for all, and one that shows through walls
{
    const string Folder = "Textures/Fashion/";

    Color overLayColor = new(38 / 255f, 109 / 255f, 248 / 255f);
    CombineShaderType effectType = CombineShaderType.RimLight;
    /// <summary>
    /// The first three are loaded and only read from; the other three are made here, written to,
    /// and destroyed in DestroyMaterials.
    /// </summary>
    Material? bodyMat, hairMat, weaponMat, overlayMat, combineMat, fadeMat;
    Material?[] materials = [];

    /// <summary>
    /// A missing body or any other shader counts as plain RimLight, so there is a usable type even
    /// before the body has arrived.
    /// </summary>
    static CombineShaderType TypeOf(Material? body) => body.Alive()?.shader switch
    {
        "Custom/CharacterWithRimLight Metallic" => CombineShaderType.RimLightWithMetallic,
        "Custom/CharacterWithRimLight Specular" => CombineShaderType.RimLightWithSpecular,
        "Custom/CharacterWithRimLight NormalMap" => CombineShaderType.RimLightWithNormalMap,
        _ => CombineShaderType.RimLight,
    };

    void MakeMaterials()
    {
        // Living materials are kept, so calling this again makes no second set.
        overlayMat = overlayMat.Alive() ?? Once(new("Custom/CharacterCombineOverlay"));
        combineMat = combineMat.Alive() ?? new("Custom/CharacterCombineWithRimLight");
    }

    /// <summary>An arm before the chest isn't seen through the other: each place is drawn once. Water has a bit of its own for that.</summary>
    static Material Once(Material material)
    {
        const int ownBit = 64;
        // With value and both masks at 64, only that bit is compared and written. The first draw
        // at a pixel finds 0, which differs from 64, so it passes and sets the bit; the next finds
        // 64 and is dropped.
        foreach (var name in (string[])["_Stencil", "_StencilReadMask", "_StencilWriteMask"])
            material.SetFloat(name, ownBit);
        material.SetFloat("_StencilComp", (int)Compare.NotEqual);
        material.SetFloat("_StencilOp", (int)StencilAction.Replace);
        return material;
    }

    void SetMats()
    {
        // Fading uses a single material, made at its first use. Otherwise the main role alone gets
        // the overlay, ahead of the usual material; both must have been made by MakeMaterials
        // before.
        if (effectType == CombineShaderType.Fade)
            materials = [fadeMat = fadeMat.Alive() ?? new("Custom/CharacterCombineFade")];
        else
            materials = roleType == RoleTypeForCombine.MainRole ? [overlayMat, combineMat] : [combineMat];
    }

    void LoadMaterial(SkinnedMeshRendererData data)
    {
        // With no loader set there is nothing to wait for, so the material step counts as done at
        // once.
        if (LoadMat is not { } load)
        {
            finishResetMat = true;
            return;
        }
        load(Folder + data.matName, args =>
        {
            var material = args?.ElementAtOrDefault(0) as Material;
            // The answer may come after the figure is gone, the merge has ended or this skin has
            // left the list. Such a material is handed back and must not reach Take.
            if (!this.IsAlive() || doneState != Combining || Array.IndexOf(datas, data) < 0)
            {
                DestroyCache?.Invoke(material);
                return;
            }
            data.mat = material;
            if (material == null)
                GiveUp($"there is no material {data.matName}");
            else
                Take(material, data.meshRendererName ?? "");
        });
    }

    void Take(Material material, string of)
    {
        // The first match fills each place, and "body" is tested before "head" and "wuqi". A
        // second material for a filled place is not used for the copying.
        if (bodyMat == null && of.Contains("body"))
            bodyMat = material;
        else if (hairMat == null && of.Contains("head"))
            hairMat = material;
        else if (weaponMat == null && of.Contains("wuqi"))
            weaponMat = material;
        // Answers come in any order, so each one checks whether the set is full. A weapon is
        // waited for only when the figure has one.
        if (bodyMat == null || hairMat == null || HasWeapon() && weaponMat == null)
            return;
        // The values are copied before the merge is told to finish, so the shared material is
        // filled by then.
        SetMatData();
        finishResetMat = true;
        OnFinishCombine();
    }

    /// <summary>Gives the material of the whole figure what those of its parts have.</summary>
    void SetMatData()
    {
        var target = effectType == CombineShaderType.Fade ? fadeMat : combineMat;
        // Also reached through ChangeToFadeMat, possibly before everything has loaded; then
        // nothing is copied, and Take calls again once the set is full.
        if (combineMat == null || bodyMat == null || hairMat == null || target == null)
            return;
        // The overlay isn't in the list while fading, so it is left alone then.
        if (effectType != CombineShaderType.Fade && overlayMat.Alive() is { } overlay)
        {
            overlay.SetColor("_TransparentColor", overLayColor);
            CopyTextures("_MainTex", overlay);
            CopyColors("_Color", overlay);
        }
        CopyTextures("_MainTex", target);
        switch (effectType)
        {
            case CombineShaderType.Fade:
                CopyFloats("_Metallic", target);
                CopyFloats("_Glossiness", target);
                // Leaves before the tint and rim values, which are copied for the rim light types
                // only.
                return;
            case CombineShaderType.RimLight:
                CopyFloats("_Metallic", target);
                CopyFloats("_Glossiness", target);
                CopyColors("_SpecColor", target);
                break;
            case CombineShaderType.RimLightWithMetallic:
                CopyTextures("_MetallicMap", target);
                break;
            case CombineShaderType.RimLightWithSpecular:
                CopyTextures("_SpecGlossMap", target);
                CopyFloats("_Glossiness", target);
                break;
            case CombineShaderType.RimLightWithNormalMap:
                CopyTextures("_BumpMap", target);
                CopyFloats("_Metallic", target);
                CopyFloats("_Glossiness", target);
                break;
        }
        CopyColors("_Color", target);
        SetColorProperty(bodyMat, "_RimColor", target, "_RimColor");
        SetFloatProperty(bodyMat, "_RimPower", target, "_RimPower");
    }

    // A value of body, head and weapon: the second and third have a number behind their names.

    void CopyTextures(string name, Material to)
    {
        // For "_MainTex" this fills "_MainTex", "_MainTex1" and, with a weapon, "_MainTex2".
        // SetMatData has made sure of body and hair.
        to.SetTexture(name, bodyMat!.GetTexture(name));
        to.SetTexture(name + "1", hairMat!.GetTexture(name));
        if (weaponMat != null)
            to.SetTexture(name + "2", weaponMat.GetTexture(name));
    }

    void CopyFloats(string name, Material to)
    {
        // No check for the weapon is needed here, because SetFloatProperty skips a source that is
        // null.
        SetFloatProperty(bodyMat, name, to, name);
        SetFloatProperty(hairMat, name, to, name + "1");
        SetFloatProperty(weaponMat, name, to, name + "2");
    }

    void CopyColors(string name, Material to)
    {
        SetColorProperty(bodyMat, name, to, name);
        SetColorProperty(hairMat, name, to, name + "1");
        SetColorProperty(weaponMat, name, to, name + "2");
    }

    /// <summary>Copies a number, if there is one.</summary>
    public static void SetFloatProperty(Material? from, string fromName, Material to, string toName)
    {
        // A property that the source lacks leaves the target's value as it was.
        if (from != null && from.floats.ContainsKey(fromName))
            to.SetFloat(toName, from.GetFloat(fromName));
    }

    public static void SetColorProperty(Material? from, string fromName, Material to, string toName)
    {
        if (from != null && from.vectors.ContainsKey(fromName))
            to.SetColor(toName, from.GetColor(fromName));
    }

    /// <summary>The figure can be made thin by the "_Alpha" of the answer, or is as usual again.</summary>
    public Material? ChangeToFadeMat(bool real)
    {
        // The type must be set first, since SetMats and SetMatData both go by it. Going back reads
        // it from the body's shader again, as Fade has overwritten it.
        effectType = real ? CombineShaderType.Fade : TypeOf(bodyMat);
        SetMats();
        if (combineSkinnedMeshRenderer.Alive() is { } skin)
            skin.sharedMaterials = materials;
        SetMatData();
        // Null if the figure has never faded; after going back it is still the fade material, kept
        // for the next time.
        return fadeMat.Alive();
    }

    void DestroyMaterials()
    {
        // Only the materials made here are destroyed. For the loaded ones just the references are
        // dropped, so a later merge waits for new ones in Take.
        foreach (var own in (Material?[])[overlayMat, combineMat, fadeMat])
            DestroyNow(own);
        (overlayMat, combineMat, fadeMat, bodyMat, hairMat, weaponMat) = (null, null, null, null, null, null);
    }
}
