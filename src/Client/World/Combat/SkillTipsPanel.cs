/*
 * Fills two views of a panel from the arguments it is opened with: the first skill goes to
 * SelectView, the second to EquipView. OnOpen and OnRefresh take the same path through Show, which
 * hides a view that has no skill to tell of.
 */
namespace Vela.Client;

/// <summary>Tells what a skill does, and beside it what another one does.</summary>
public class SkillTipsPanel : PanelLogic
{
    public class SkillTipParams
    {
        public string icon = "", name = "", dec = "", type = "", other = "", unLockLv = "";
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), HideSelf);
    }

    /// <param name="showParams">One or two <see cref="SkillTipParams"/>.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The last line gives the unlock level if there is one, else the other text. A first
        // argument of another type hides this view.
        Show("SelectView", showParams is [SkillTipParams skill, ..] ? skill : null, "Tex_UnLv", static tip => tip.unLockLv.Length > 0 ? tip.unLockLv : tip.other);
        Show("EquipView", showParams is [_, SkillTipParams other, ..] ? other : null, "Tex_Remind", static tip => tip.other);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void Show(string view, SkillTipParams? tip, string lastLine, Func<SkillTipParams, string> last)
    {
        var names = Child<UICommonBind>(view);
        // Switched both ways, since an earlier opening may have left the view hidden or filled.
        names.sceneObject.SetActive(tip is not null);
        if (tip is null)
            return;
        BindIcon(names.Get<UIImage>("Image"), tip.icon);
        names.Write("Tex_ItemName", tip.name);
        names.Write("Tex_ItemTypeValue", tip.type);
        names.Write("Tex_ItemDescribe", tip.dec);
        names.Write(lastLine, last(tip));
    }
}
