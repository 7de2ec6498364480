namespace Vela.Client;

/// <summary>Has the bag tidied, and then says how many seconds it takes until it can be done again.</summary>
/// <param name="seconds">How long that is.</param>
/// <param name="container">What is tidied.</param>
sealed class ClearUpButton(Button button, Text label, string text, int seconds, int container = DataViewRecordNameDefine.VIEWPORT_ITEM_BOX)
{
    /// <summary>The panel shows: the time may run since another one had the bag tidied.</summary>
    public void Show()
    {
        button.interactable = !TimerManager.IsHaveTimer(CRoleObject.ClearUpTimer);
        label.text = text;
        if (!button.interactable)
            ObjectManager.mRole?.StartClearBagTimer(ClearBagTimer, 0);
    }

    public void OnClick()
    {
        if (ObjectManager.mRole is not { } role)
            return;
        button.interactable = false;
        if (container == DataViewRecordNameDefine.VIEWPORT_ITEM_BOX)
            role.isClearUp = true; // until the answer, the bag doesn't tell of each change
        MessageHandler.OnLogicArrange(container);
        role.StartClearBagTimer(ClearBagTimer, Math.Max(seconds, 1)); // without one, nothing would end the wait for a lost answer
    }

    void ClearBagTimer(int count, Args? args)
    {
        if (button == null)
            return; // the panel is gone, the time runs on
        button.interactable = count == 0;
        label.text = count == 0 ? text : $"{text}({count})";
    }
}
