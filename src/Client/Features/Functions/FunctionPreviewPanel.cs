/*
 * Describes the role's next function once, on opening, then uses Follow on the record of opened
 * functions to hide the panel when CheckOpen says that this function is open.
 */
namespace Vela.Client;

/// <summary>Tells of the function that opens next, and what has to happen first.</summary>
public sealed class FunctionPreviewPanel : PanelLogic
{
    public override void OnInit()
    {
        BindButton(Child<Button>("BtnClose"), HideSelf);
        BindButton(Child<Button>("Button"), OnClickUpgradeBtn);
    }

    public override void OnOpen(Args? showParams)
    {
        // Without a role, or when the next function is missing or has no Way, there is nothing to
        // describe, so the panel hides before anything is written.
        if (Role is not { nextFa: { Way: { } way } next } role)
        {
            HideSelf();
            return;
        }
        Describe(next, way);
        Follow(() =>
        {
            if (role.CheckOpen(next.FuncType))
                HideSelf(); // it is here, and shown now
        }, role.activityFuncRecordData);
    }

    void Describe(ActivateFunctionTpl next, FuncRecTpl way)
    {
        BindIcon(Child<UIImage>("ImgFunction"), way.SpriteName);
        Write("TxtRiderSystem", GetString(way.ID, StringType.FuncName));
        Write("TxtLevel", next.GetCondition());
        Write("TxtIntroduction", GetString(way.ID, StringType.FuncDes));
    }

    public void OnClickUpgradeBtn() => HideSelf();
}
