/*
 * Holds the ground markers that SkillArea shows, sizes and colours while the player aims.
 * CreateArea copies the prefab under the role's visual, so the markers move and turn with the
 * role, and DestroyArea removes that copy. A SkillAreaType serves as the index of its marker, and
 * the outer circle is switched and coloured along with any inner one.
 */
using Vela.Skill;
using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>The marker on the ground around the role: how far a skill reaches, and what it will hit.</summary>
public sealed class SkillAreaBehavior : Script
{
    const string path = "Prefabs/HeroSkillArea/SkillArea";

    static readonly Color oriColor = Color.FromBytes(58, 110, 255), cancelColor = Color.Red;

    [Authored] public SceneObject? outerCircle { get; set; }
    [Authored] public SceneObject? innerCube { get; set; }
    [Authored] public SceneObject? innerCircle { get; set; }
    [Authored] public SceneObject? innerSector60 { get; set; }
    [Authored] public SceneObject? innerSector90 { get; set; }
    [Authored] public SceneObject? innerSector120 { get; set; }

    /// <summary>
    /// The order must match the values of SkillAreaType, or GetArea returns the wrong shape.
    /// </summary>
    SceneObject?[] Areas => [outerCircle, innerCube, innerCircle, innerSector60, innerSector90, innerSector120]; // as the types count

    public static SkillAreaBehavior? CreateArea(CRoleObject role)
    {
        if (role.mVisualTrans.Alive() is not { } root || Load(path, TYPERES.ETE_PREFAB) is not SceneObject template)
            return null;
        var made = EngineObject.Copy(template);
        Unload(template);
        made.SetActive(true);
        made.transform.AttachTo(root);
        return made.Get<SkillAreaBehavior>();
    }

    public void DestroyArea() => EngineObject.Destroy(sceneObject);

    /// <summary>
    /// The cast to uint covers both bounds: -1 turns into 4294967295 and gives null like any type
    /// past the end.
    /// </summary>
    public Transform? GetArea(SkillAreaType type) => (uint)type < Areas.Length ? Areas[(int)type].Alive()?.transform : null;

    /// <summary>The reach shows with whatever it surrounds.</summary>
    public void ShowArea(SkillAreaType type, bool on)
    {
        outerCircle.Alive()?.SetActive(on);
        GetArea(type)?.sceneObject.SetActive(on);
    }

    public void HideAllSkillArea()
    {
        foreach (var area in Areas)
            if (area != null && area.activeSelf)
                area.SetActive(false);
    }

    /// <summary>Red: nothing would be cast now.</summary>
    public void ShowCancelEffect(SkillAreaType type, bool cancelled)
    {
        var renderers = new List<Renderer>();
        // Hidden renderers are included, so a marker can get its colour before it is shown.
        GetArea(type)?.sceneObject.GetAll(renderers, children: true, inactive: true);
        // For the outer circle itself this is skipped, as its renderers are already in the list.
        if (type != SkillAreaType.OuterCircle)
            outerCircle.Alive()?.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
            renderer.material?.SetColor("_Color", cancelled ? cancelColor : oriColor);
    }
}
