using static Vela.Client.AssemblerControl;
using static Vela.Client.FashionType;

namespace Vela.Client;

public sealed partial class FashionPanel // the figure that tries everything on
{
    const int WholeFigure = 17, Riding = 4; // places on the stage
    const string Flash = "effect12";

    static readonly Dictionary<FashionType, (AssembleElement Element, int Place)> Parts = new()
    {
        [FASHION_TYPE_WEAPON] = (AssembleElement.Weapon, 14), [FASHION_TYPE_CLOTH] = (AssembleElement.Body, 16), [FASHION_TYPE_HAIR] = (AssembleElement.Hair, 13),
        [FASHION_TYPE_WING] = (AssembleElement.Wing, 15), [FASHION_TYPE_MOUNT] = (AssembleElement.Mount, Riding),
    };

    /// <summary>What was tried on last of each part; else the figure wears what the role wore at the opening.</summary>
    readonly Dictionary<FashionType, ushort> selectCache = [];
    /// <summary>What the figure has laid down, so that the open tab's part is seen well.</summary>
    readonly HashSet<AssembleElement> _laidDown = [];
    AssembleRoleForCustom? _worn;
    string _place = "";
    Ticket? _trying;

    UISceneBox Stage => _left.Get<UISceneBox>("MidView")!;
    static AssemblerControl Assembler => Instance.Get<AssemblerControl>()!;

    void OpenStage(CRoleObject role)
    {
        _worn = role.GetAssemblerInfo();
        _place = PlaceOf(_worn?.boneId ?? 0, WholeFigure);
        if (_worn is null)
            return;
        Assembler.LoadThirdRoleModel(LoadModelEnum.Fashion, LEVELSTAGE, WholeFigure, Stage, _worn, null, isChangeRot: true);
        CoroutineBehavior.StartCoroutineTask(TryOnWhenThere(Ticket.Renew(ref _trying)));
    }

    IEnumerator TryOnWhenThere(Ticket ticket)
    {
        while (ticket.IsOpen && Stage.selfModel == null)
            yield return null;
        if (ticket.Take())
            TryOn();
    }

    /// <summary>What is on its way to the figure comes too late now: the ticket is closed.</summary>
    void CloseStage()
    {
        _trying?.Close();
        EffectNode.RemoveEffect(AssemblerRoleInfo.Of(Stage.selfModel)?.Model, Flash);
        Assembler.DestoryUIModel(Stage, LoadModelEnum.Fashion, destroyRoot: true);
        selectCache.Clear();
        _laidDown.Clear();
        _worn = null;
    }

    /// <summary>A look may have a place of its own on the stage; otherwise all of its kind share one.</summary>
    static string PlaceOf(int look, int place) =>
        TemplateManager.GetTemplateData<SceneBoxTransformData>().Alive()?.HasTemplate($"{look}_{place}") == true ? $"{look}_{place}" : $"Fashion_{place}";

    ushort WornOnStage(FashionType part) => selectCache.TryGetValue(part, out var tried) ? tried : _worn?.GetResId(Parts[part].Element) ?? 0;

    void TryOn()
    {
        if (_part == FASHION_TYPE_NONE || _chosen == 0)
            return;
        selectCache[_part] = OnFigure(_chosen);
        if (Stage.selfModel == null)
            return; // it does so as soon as it is there
        var (element, place) = Parts[_part];
        if (_part != FASHION_TYPE_MOUNT)
            _place = PlaceOf(_chosen, place);
        _laidDown.Remove(element);
        Edit(selectCache[_part], element, equip: true, root =>
        {
            Stage.EditModel(root);
            Arrange(root);
        });
    }

    /// <summary>The plain look shows the gear as it is.</summary>
    ushort OnFigure(short look) =>
        Chosen?.Gear is { } gear && TemplateManager.GetTemplateData<WornLookData>()?.GetTemplate(gear.strID, allowNull: true)?.On(ObjectManager.mRole?.job ?? 0, ObjectManager.mRole?.sex ?? 0) is > 0 and var shown ? (ushort)shown : (ushort)look;

    void Edit(ushort id, AssembleElement element, bool equip, Action<SceneObject> done)
    {
        var ticket = Ticket.Renew(ref _trying);
        Assembler.EditSelfModel(id, element, 0, Stage.selfModel, equip, root =>
        {
            if (ticket.Take())
                done(root);
        });
    }

    /// <summary>Shows the part of the open tab: a weapon or wings alone, hair without anything before it, and clothes with all that belongs to them.</summary>
    void Arrange(SceneObject root)
    {
        var rides = AssemblerRoleInfo.Of(root) is { } info && info.GetResPart(AssembleElement.Mount) != 0;
        Stage.SetPoint(rides ? PlaceOf(_chosen, Riding) : _place, dotween: true);
        _left.Show("Btn_DownMount", rides && _part != FASHION_TYPE_MOUNT);
        var whole = rides || _part is FASHION_TYPE_CLOTH or FASHION_TYPE_MOUNT;
        Hold(AssembleElement.Weapon, WornOnStage(FASHION_TYPE_WEAPON), whole || _part == FASHION_TYPE_WEAPON);
        Hold(AssembleElement.Wing, WornOnStage(FASHION_TYPE_WING), whole || _part == FASHION_TYPE_WING);
        Hold(AssembleElement.Falun, _worn?.falunId ?? 0, whole);
        var figure = AssemblerRoleInfo.Of(root)?.Model;
        if (!whole && _part != FASHION_TYPE_HAIR)
            EffectNode.ShowEffect(figure, Flash);
        else
            EffectNode.RemoveEffect(figure, Flash);
    }

    /// <summary>Lays something down, or takes it up again.</summary>
    void Hold(AssembleElement element, ushort id, bool holds)
    {
        if (id != 0 && (holds ? _laidDown.Remove(element) : _laidDown.Add(element)))
            Assembler.EditSelfModel(id, element, 0, Stage.selfModel, holds, null);
    }

    void Dismount()
    {
        selectCache.Remove(FASHION_TYPE_MOUNT);
        Edit(0, AssembleElement.Mount, equip: false, root =>
        {
            Stage.EditModel(root);
            Arrange(root);
        });
    }
}
